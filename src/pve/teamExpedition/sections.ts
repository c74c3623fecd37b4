import { Config } from '../../data/Config.ts';

/** How invitations count; everything else goes by the chapters' rows. */
const SECTIONS = 5;

/** Its chapter and its name; nothing for a section that there isn't. */
export function titleOf(sectionId: number | undefined): string | undefined {
  const section = Config.teamExpedition()[sectionId ?? 0];
  const chapter = Config.teamExpeditionChatper()[section?.chapterId ?? 0];
  return section && chapter && `${chapter.name}-${section.name}`;
}

/** Chapter, and the section's number in it. */
export const numbersOf = (sectionId: number): [chapter: number, section: number] => [
  Math.ceil(sectionId / SECTIONS),
  ((sectionId - 1) % SECTIONS) + 1,
];
