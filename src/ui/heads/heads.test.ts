/*
 * Checks which picture addresses the heads really request. The device's fetch is wrapped so that
 * web addresses are recorded and answered with a dummy picture, while other names go on to the
 * generated resources.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { layers } from '../../app/layers.ts';
import { startShell } from '../../app/testing.ts';
import { device } from '../../engine/fetch.ts';
import { settle } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { GuildHead, PlayerHead, type HeadRecord } from './heads.ts';

const FOREIGN = 'https://tracker.test/8000.png';
const PLATFORM = 'https://faces.platform.test/1.jpg';
const asked = vi.fn();
const { fetch } = device;

// The fetch to wrap is read after loadGenerated has run.
beforeAll(() => {
  loadGenerated();
  const generated = device.fetch;
  device.fetch = async (url, kind) => {
    if (!url.startsWith('http')) return generated(url, kind);
    asked(url, kind);
    return { width: 96, height: 96, density: 1 };
  };
});
afterAll(() => {
  device.fetch = fetch;
});

test('what players have set is never loaded from an address that nobody vouches for', async () => {
  startShell({ other: { portraitHosts: ['faces.platform.test'] } });
  const show = (vo: HeadRecord) => layers.panelLayer.add(new PlayerHead()).updateData({ vo });
  // Another host, plain http, and a user name before the right host: each must be refused.
  for (const avatar of [FOREIGN, PLATFORM.replace('https', 'http'), `https://a@${PLATFORM.slice(8)}`])
    show({ avatar });
  show({ frame: FOREIGN });
  layers.panelLayer.add(new GuildHead()).updateData({ vo: { avatar: FOREIGN } });
  show({ avatar: PLATFORM });
  await settle();
  // The exact list proves both sides: the listed host is asked once, the five other records cause
  // no request.
  expect(asked.mock.calls).toEqual([[PLATFORM, 'portrait']]);
});
