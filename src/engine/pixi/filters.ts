import {
  ColorMatrixFilter as PixiColorMatrix,
  defaultFilterVert,
  Filter as PixiFilter,
  GlProgram,
} from 'pixi.js';
import { ColorMatrixFilter, type Filter, type GlowFilter } from '../display/filters.ts';

const glowFragment = `
in vec2 vTextureCoord;
out vec4 finalColor;
uniform sampler2D uTexture;
uniform vec4 uInputSize;
uniform vec4 uGlow;
uniform vec2 uReach;
uniform float uStrength;

void main() {
  vec4 own = texture(uTexture, vTextureCoord);
  float around = 0.0;
  for (int ring = 1; ring <= 3; ring++) {
    for (int i = 0; i < 12; i++) {
      float angle = float(i) * 0.5236 + float(ring) * 0.26;
      vec2 reach = uReach * uInputSize.zw * float(ring) / 3.0;
      around += texture(uTexture, vTextureCoord + vec2(cos(angle), sin(angle)) * reach).a;
    }
  }
  float glow = min(1.0, around / 36.0 * uStrength) * uGlow.a * (1.0 - own.a);
  finalColor = own + vec4(uGlow.rgb * glow, glow);
}`;

function glow({ color, alpha, blurX, blurY, strength }: GlowFilter): PixiFilter {
  const channels = [16, 8, 0].map(shift => ((color >> shift) & 255) / 255);
  return new PixiFilter({
    glProgram: GlProgram.from({ vertex: defaultFilterVert, fragment: glowFragment, name: 'glow' }),
    resources: {
      glow: {
        uGlow: { value: new Float32Array([...channels, alpha]), type: 'vec4<f32>' },
        uReach: { value: new Float32Array([blurX, blurY]), type: 'vec2<f32>' },
        uStrength: { value: strength, type: 'f32' },
      },
    },
    padding: Math.ceil(Math.max(blurX, blurY)),
  });
}

const made = new WeakMap<Filter, { filter: PixiFilter; version: number }>();

export function pixiFilter(filter: Filter): PixiFilter {
  const version = filter instanceof ColorMatrixFilter ? filter.version : 0;
  let entry = made.get(filter);
  if (!entry)
    made.set(
      filter,
      (entry = {
        filter: filter instanceof ColorMatrixFilter ? new PixiColorMatrix() : glow(filter),
        version: -1,
      }),
    );
  if (filter instanceof ColorMatrixFilter && entry.version !== version) {
    // The fifth number of a row is an offset up to 255; the drawing library wants shares.
    (entry.filter as PixiColorMatrix).matrix = filter.matrix.map((value, i) =>
      i % 5 === 4 ? value / 255 : value,
    ) as never;
    entry.version = version;
  }
  return entry.filter;
}
