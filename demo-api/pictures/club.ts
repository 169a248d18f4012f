/*
 * Supplies the pictures that belong to a club, chosen by a fixed name. The club's record is first
 * reduced to two colours and a ball, and these feed the crest, the courts, the scene and the
 * placeholders for people. Crests and placeholders are composed on a square of 200 and scaled to
 * the size wanted, while the other pictures set their own width and height and place the crest in
 * them with a transform.
 */
import type { DemoClub, ImageName } from '../data/clubs.ts';
import { courtFromAbove } from './court.ts';
import { ball, crest, crestFor } from './crest.ts';
import type { Ball, Crest } from './crest.ts';
import { lettering } from './lettering.ts';
import { courtColours, scene } from './scene.ts';
import type { Look } from './scene.ts';
import { colourOf, css, ink, repeat, shade, white } from './svg.ts';
import type { Picture } from './svg.ts';

/** The ball of a sport, by the sport's id. */
export const ballOf = (sportId: string | undefined): Ball =>
  (({ 18: 'basketball', 19: 'handball', 22: 'futsal', 31: 'volleyball' }) as Record<string, Ball>)[sportId ?? ''] ??
  'football';

/**
 * Crests of the clubs listed below and the club pictures take their colours from here, so they
 * change together when the club's styles change.
 */
export const lookOf = ({ styles }: DemoClub): Look => ({
  main: colourOf(styles.primaryZaldek),
  accent: colourOf(styles.secondaryZaldek),
});

/**
 * Fixed arms, keyed by club id. They hold no colours or ball, because those come from the club's
 * record. A club that isn't listed gets derived arms instead.
 */
const arms: Record<string, Pick<Crest, 'outline' | 'field' | 'emblem' | 'letters'>> = {
  1: { outline: 'classic', field: 'waves', emblem: 'lighthouse', letters: 'CDV' },
  2: { outline: 'hexagon', field: 'chevron', emblem: 'peaks', letters: 'UEP' },
  3: { outline: 'round', field: 'pale', emblem: 'ball', letters: 'FVL' },
};

/** Returns a shield's initials: short leading words in full, then the first letter of each other word. */
export const initials = (name: string): string =>
  name
    .split(/[\s·]+/)
    .filter((word) => /^\p{Lu}/u.test(word))
    .map((word) => (word === word.toUpperCase() ? word : word.charAt(0)))
    .join('')
    .slice(0, 4);

/**
 * Listed clubs combine their fixed arms with their own two colours. For others crestFor picks the
 * colours as well, so the crest of such a club doesn't follow its styles.
 */
export function clubCrest(club: DemoClub): string {
  const { main, accent } = lookOf(club);
  // The first section decides the sport. A club without sections passes undefined on and gets the
  // football.
  const kind = ballOf(club.record.section[0]?.sportId);
  const own = arms[club.id];
  return crest(
    own ? { ...own, main, second: accent, ball: kind } : crestFor(club.id, initials(club.record.name), kind),
  );
}

/**
 * The content must be drawn on a square of 200. A size of 192 scales it by 0.96, and 400 doubles
 * it.
 */
const square = (content: string, size: number): Picture => ({
  width: size,
  height: size,
  content: `<g transform="scale(${size / 200})">${content}</g>`,
});

export const crestPicture = (club: DemoClub, size: number): Picture => square(clubCrest(club), size);

/** Draws the placeholder for people without a photograph. */
const silhouette = ({ main, accent }: Look, whistle: boolean): Picture =>
  square(
    `<rect width="200" height="200" fill="${css([main[0], 30, 88])}"/><circle cx="100" cy="92" r="74" fill="#fff" opacity=".4"/>` +
      `<path d="M8 204c2-38 32-48 74-58v-18h36v18c42 10 72 20 74 58z" fill="${css([main[0], 38, 44])}"/><path d="M66 80c0-48 68-48 68 0 0 32-14 54-34 54S66 112 66 80z" fill="${css([main[0], 34, 62])}"/>` +
      (whistle
        ? `<path d="M76 148l26 34 24-34" fill="none" stroke="${css(accent)}" stroke-width="5"/><path d="M86 180h30v8a12 12 0 1 1-22 4h-8z" fill="${css(accent)}"/>`
        : `<path d="M76 147c10 22 38 22 48 0" fill="none" stroke="${css(accent)}" stroke-width="7"/>`),
    400,
  );

/** The images that every club has under a fixed name. */
export function clubPicture(name: ImageName, club: DemoClub): Picture {
  const look = lookOf(club);
  const kind = ballOf(club.record.section[0]?.sportId);
  // The editable name wins unless it is null or undefined.
  const title = club.record.editableName ?? club.record.name;
  const dark = shade(look.main, -20);
  // Names without a case of their own end in the default, which draws a person without a whistle.
  // A new image name therefore compiles without a case, but shows that placeholder.
  switch (name) {
    case 'navbar':
    case 'clubTransparent':
      return crestPicture(club, 200);
    case 'favicon':
      return crestPicture(club, 192);
    case 'navbarTitle':
      // White letters without a background, so the title needs a darker surface behind it.
      return {
        width: 640,
        height: 110,
        content: lettering(title, { x: 4, y: 26, height: 66, fit: 620, colour: white, anchor: 'start' }),
      };
    case 'navbarApp':
      // The crest takes 200 × 0.7 = 140 units from x = 4, leaving a gap of 24 before the title at
      // 168. The title can reach 588 of the 600 units.
      return {
        width: 600,
        height: 148,
        content:
          `<g transform="translate(4 4) scale(.700)">${clubCrest(club)}</g>` +
          lettering(title, { x: 168, y: 44, height: 60, fit: 420, colour: white, anchor: 'start' }),
      };
    case 'splash':
      return {
        width: 600,
        height: 700,
        content:
          `<g transform="translate(100 40) scale(2)">${clubCrest(club)}</g>` +
          lettering(title, { x: 300, y: 520, height: 66, fit: 540, colour: ink }) +
          `<path d="M210 620h180v10H210z" fill="${css(look.accent)}"/>`,
      };
    case 'background': {
      const [width, height] = [1920, 1080];
      // Only the first component of the main colour is kept; the other two are fixed, so the court
      // stays equally faint for every club. The const assertion makes each entry a tuple of three
      // numbers rather than an array of any length.
      const tint = {
        floor: [look.main[0], 30, 95],
        area: [look.main[0], 32, 92],
        line: [look.main[0], 30, 84],
      } as const;
      return { width, height, content: courtFromAbove(kind, tint, width, height, -18) };
    }
    case 'teamHeader':
    case 'gameBackground': {
      // Both names share one drawing and differ only in height and in the turn of the court.
      const [width, height] = [1600, name === 'teamHeader' ? 420 : 520];
      const turn = name === 'teamHeader' ? -9 : 12;
      // Football borrows the futsal colours here, but the court below is still drawn with the
      // club's own kind, so the marks remain those of a football pitch.
      const colours = courtColours(kind === 'football' ? 'futsal' : kind, look);
      // The gradient runs from top to bottom because x2 is set to 0; by default it would run
      // sideways. It darkens the picture from 15 to 72 per cent opacity, on top of an even tint in
      // the dark club colour.
      return {
        width,
        height,
        content:
          '<defs><linearGradient id="shadow" x2="0" y2="1"><stop stop-opacity=".15"/><stop offset="1" stop-opacity=".72"/></linearGradient></defs>' +
          courtFromAbove(kind, { ...colours, line: [look.main[0], 40, 74] }, width, height, turn) +
          `<rect width="${width}" height="${height}" fill="${css(dark)}" opacity=".35"/><rect width="${width}" height="${height}" fill="url(#shadow)"/>`,
      };
    }
    case 'teamBackground':
      return scene('fans', `stand ${club.id}`, kind, look);
    case 'team':
      // The crest is doubled to 400 units from x = 400, so it is centred in the width of 1200. The
      // stripes start and end outside the picture, which crops them.
      return {
        width: 1200,
        height: 800,
        content:
          `<rect width="1200" height="800" fill="${css(look.main)}"/>` +
          repeat(
            12,
            (stripe) =>
              `<path d="M${stripe * 130 - 200} 800L${stripe * 130 + 60} 0h44L${stripe * 130 - 156} 800z" fill="#fff" opacity=".05"/>`,
          ) +
          `<g transform="translate(400 120) scale(2)">${clubCrest(club)}</g><g transform="translate(600 660) scale(1.600)">${ball(kind, look.accent, dark)}</g>`,
      };
    case 'coach':
      return silhouette(look, true);
    default:
      return silhouette(look, false);
  }
}
