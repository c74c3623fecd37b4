/*
 * Turns the engine's filters into PixiJS filters and keeps one for each, so asking again gives the
 * same object. A glow has its own shader, whose values are read once, when it is made. A color
 * matrix is read again on each pass, so later changes to it show.
 */
import {
  ColorMatrixFilter as PixiColorMatrix,
  defaultFilterVert,
  Filter as PixiFilter,
  GlProgram,
} from 'pixi.js';
import { ColorMatrixFilter, type Filter, type GlowFilter } from '../display/filters.ts';

/**
 * Averages the alpha of 48 points around each pixel: with 12 of them opaque and a strength of 2,
 * the glow is 0.5 before its own alpha. The last factor keeps it out from under opaque pixels, and
 * the color is multiplied by the glow because the output is premultiplied.
 */
const glowFragment = `
in vec2 vTextureCoord;
out vec4 finalColor;
uniform sampler2D uTexture;
uniform highp vec4 uInputSize;
uniform vec4 uGlow;
uniform vec2 uReach;
uniform float uStrength;

void main() {
  vec4 own = texture(uTexture, vTextureCoord);
  float around = 0.0;
  // A spiral with the golden angle covers the disc evenly.
  for (int i = 0; i < 48; i++) {
    float angle = float(i) * 2.39996;
    vec2 reach = uReach * uInputSize.zw * sqrt((float(i) + 0.5) / 48.0);
    around += texture(uTexture, vTextureCoord + vec2(cos(angle), sin(angle)) * reach).a;
  }
  float glow = min(1.0, around / 48.0 * uStrength) * uGlow.a * (1.0 - own.a);
  finalColor = own + vec4(uGlow.rgb * glow, glow);
}`;

/** By themselves filters draw one pixel a point: blurred on every phone. */
const SHARP = { resolution: 'inherit', antialias: 'inherit' } as const;

function glow({ color, alpha, blurX, blurY, strength }: GlowFilter): PixiFilter {
  // Shares from 0 to 1 in the order red, green, blue: 0xff8000 gives 1, about 0.5 and 0.
  const channels = [16, 8, 0].map(shift => ((color >> shift) & 255) / 255);
  return new PixiFilter({
    ...SHARP,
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

class LiveColorMatrix extends PixiColorMatrix {
  constructor(private readonly filter: ColorMatrixFilter) {
    super(SHARP);
  }

  override apply(...pass: Parameters<PixiColorMatrix['apply']>): void {
    // The fifth number of a row is an offset up to 255; the drawing library wants shares.
    this.matrix = this.filter.matrix.map((value, i) => (i % 5 === 4 ? value / 255 : value)) as never;
    // Must follow the assignment, or this pass would draw with the previous matrix. An offset of
    // 51 has become 0.2 by now.
    super.apply(...pass);
  }
}

/**
 * Weak keys let an entry go together with its filter.
 */
const made = new WeakMap<Filter, PixiFilter>();

export function pixiFilter(filter: Filter): PixiFilter {
  let drawn = made.get(filter);
  if (!drawn) {
    // Whatever is not a ColorMatrixFilter is taken for a glow, so a further kind of filter needs
    // its own branch here.
    drawn = filter instanceof ColorMatrixFilter ? new LiveColorMatrix(filter) : glow(filter);
    made.set(filter, drawn);
  }
  return drawn;
}
