/*
 * Writes news posts about recent games of the demo clubs' teams. The finished games are visited
 * from newest to oldest; for each one the code finds which side belongs to a demo club, whether
 * that side won, lost or drew, and the next unused template for that sport and outcome. The count
 * of used templates is shared by the whole run, so the visiting order decides which game gets
 * which text. Games without a template left give no post.
 */
import type { SceneName } from '../pictures/scene.ts';
import type { Post } from './posts.ts';
import type { createCompetitions } from './competitions.ts';
import type { createStadiums } from './stadiums.ts';
import type { createTeams } from './teams.ts';

/** The records that game reports are written from. */
export type SportRecords = ReturnType<typeof createTeams> &
  ReturnType<typeof createStadiums> &
  ReturnType<typeof createCompetitions>;

/**
 * Seen from the demo club's team, not from the home side.
 */
type Ending = 'won' | 'lost' | 'drawn';
/**
 * The first string becomes the title and the others the paragraphs, which may hold inline HTML.
 * `result` keeps the home score first, whichever side `own` played on.
 */
type Words = (own: string, rival: string, result: string) => [title: string, ...paragraphs: string[]];

/** Report templates by sport and outcome. Each is used once, for the latest matching game. */
const tales: Record<string, Record<Ending, Words[]>> = {
  18: {
    won: [
      (own, rival, result) => [
        `${own}: victoria de las que hacen equipo (${result})`,
        `Hay partidos que se ganan con el talento y partidos que se ganan con las piernas. El de esta jornada contra ${rival} fue de los segundos.`,
        'Con todo por decidir al descanso, la defensa subió un punto, llegaron los robos y con ellos el contraataque. El último cuarto se jugó con la grada en pie.',
        '<strong>La nota:</strong> once jugadores en pista y once que anotaron.',
      ],
      (own, rival, result) => [
        `El ${own} se impone a ${rival} y mira hacia arriba`,
        `Marcador final de <strong>${result}</strong> en un encuentro que nunca dejó de pelearse.`,
        'El rebote marcó la diferencia: catorce segundas oportunidades que acabaron, casi siempre, en canasta. «Hoy hemos corrido cuando tocaba y hemos parado cuando tocaba», resumía el banquillo.',
      ],
      (own, rival, result) => [
        `Remontada y fiesta: ${own} gana por ${result}`,
        `Nueve abajo en el primer cuarto. Nueve. Y, sin embargo, ${rival} no volvió a mandar en el partido.`,
        'Una zona presionante, dos canastas seguidas y una grada que no paró de empujar dieron la vuelta a una tarde que pintaba gris.',
      ],
      (own, rival, result) => [
        `Oficio y paciencia del ${own} ante ${rival}`,
        `No fue el día más vistoso, pero sí uno de los más serios. El <strong>${result}</strong> premia a quien menos se equivocó.`,
        'Minutos para todo el banquillo y buenas noticias en la enfermería.',
      ],
    ],
    lost: [
      (own, rival, result) => [
        `${own} cae con la cabeza alta ante ${rival}`,
        `El <strong>${result}</strong> final no cuenta lo cerca que se estuvo durante tres cuartos.`,
        'Faltó acierto desde la línea y sobraron prisas en los últimos minutos. Hay trabajo por delante y ganas de hacerlo: el martes, a entrenar.',
      ],
      (own, rival, result) => [
        `Derrota para aprender: ${rival} fue mejor (${result})`,
        `El ${own} no encontró su partido. El rival salió más fino, castigó cada pérdida y supo administrar la ventaja.`,
        'Nos quedamos con quienes vinieron a animar hasta el último segundo.',
      ],
    ],
    drawn: [],
  },
  22: {
    won: [
      (own, rival, result) => [
        `${own} suma tres puntos de oro`,
        `La sala vibró con un <strong>${result}</strong> ante ${rival} que se decidió en los detalles: un portero inspirado, una estrategia bien ensayada y cinco minutos finales de oficio.`,
      ],
      (own, rival, result) => [
        `Noche grande en la pista: ${result} contra ${rival}`,
        `El ${own} jugó como entrena: rápido, junto y con una sonrisa. Así da gusto salir tarde de casa.`,
      ],
    ],
    lost: [
      (own, rival, result) => [
        `Se escapan los puntos: ${result} contra ${rival}`,
        `El ${own} tuvo el balón y las ocasiones, pero no el gol. Dos contras bastaron al rival.`,
        'Toca levantar la cabeza: la liga es larga.',
      ],
    ],
    drawn: [
      (own, rival, result) => [
        `Reparto de puntos entre ${own} y ${rival}`,
        `Un <strong>${result}</strong> justo, con un tiempo para cada uno y los dos porteros como protagonistas.`,
      ],
    ],
  },
  23: {
    won: [
      (own, rival, result) => [
        `${own}: victòria treballada contra ${rival}`,
        `Es va patir, es va córrer i es va celebrar. El <strong>${result}</strong> no explica tot el que hi va haver sobre la gespa.`,
        'No va ser el partit més bonic de l’any, però sí un dels més feiners.',
      ],
      (own, rival, result) => [
        `Tres punts i un vestidor que canta (${result})`,
        `${own} va saber esperar el seu moment davant un rival, ${rival}, que no va regalar res.`,
      ],
    ],
    lost: [
      (own, rival, result) => [
        `${own} cau contra ${rival}`,
        `Un <strong>${result}</strong> que fa mal, perquè l’equip va merèixer més a la segona part.`,
        'Dimarts, entrenament; dissabte, una altra oportunitat.',
      ],
    ],
    drawn: [
      (own, rival, result) => [
        `Un punt per a cadascú: ${own} i ${rival} empaten`,
        `Partit de molt respecte que acaba amb un <strong>${result}</strong>.`,
      ],
    ],
  },
  19: {
    won: [
      (own, rival, result) => [
        `Porteria, contraatac i victòria: ${result}`,
        `${own} va aixecar el mur i va sortir corrent. ${rival} hi va posar ofici fins al final.`,
      ],
    ],
    lost: [
      (own, rival, result) => [
        `Massa exclusions contra ${rival}`,
        `Amb un menys es fa costa amunt. ${own} ho va intentar tot, però el <strong>${result}</strong> ja no es va moure.`,
      ],
    ],
    drawn: [],
  },
};

/** Posts about games of the last weeks, a few hours after each. */
export function gameReports(today: Date, { games, groups, teams }: SportRecords): [clubId: string, post: Post][] {
  // Keyed by the template list itself, so basketball wins and futsal wins are counted apart, while
  // teams of the same sport share one count.
  const told = new Map<Words[], number>();
  // The dates are ISO strings in one format, so comparing them as text orders them by time. filter
  // has already made a new array, so the sort leaves the order of `games` alone.
  const recent = games
    .filter(({ date, status }) => status === 'finished' && today.getTime() - Date.parse(date) < 33 * 86_400_000)
    .sort((a, b) => b.date.localeCompare(a.date));
  return recent.flatMap((game): [string, Post][] => {
    const [local, visitor] = [game.localTeamId, game.visitorTeamId].map((id) => teams.find((team) => team.id === id)!);
    // If the home side has no section, the visitor is taken for the demo club's team; the check
    // below drops the game if that is wrong.
    const own = local.sectionId ? local : visitor;
    const rival = own === local ? visitor : local;
    // Counted from three hours after the start: a game that began five hours ago gives 2, and one
    // that began two hours ago gives -1 and gets no post yet.
    const hoursAgo = (today.getTime() - Date.parse(game.date)) / 3_600_000 - 3;
    // Drops games between two outside teams and games between two teams with sections, which have
    // no single point of view. This must stay ahead of the lookup in `tales`, which has no entry
    // for sport 31: the teams that play it here have no section.
    if (!own.sectionId || rival.sectionId || hoursAgo < 0) return [];

    // The sign is turned when the demo team is visiting: a 2-3 away gives (2 - 3) * -1 = 1, a win.
    const lead = (game.localScore! - game.visitorScore!) * (own === local ? 1 : -1);
    const ending: Ending = lead > 0 ? 'won' : lead < 0 ? 'lost' : 'drawn';
    const ways = tales[groups.find(({ id }) => id === game.groupId)!.sportId][ending];
    // With four templates for basketball wins, the fifth such win in the period finds nothing and
    // is skipped. An empty list, as for basketball draws, skips the game at once.
    const way = ways[told.get(ways) ?? 0];
    if (!way) return [];
    // Counted only once a template has been found, so skipped games use none up.
    told.set(ways, (told.get(ways) ?? 0) + 1);

    const result = `${game.localScore}-${game.visitorScore}`;
    const [title, ...paragraphs] = way(own.name, rival.name, result);
    // The demo club's full team names do not fit on a scoreboard.
    const short = (team: typeof own) => (team === own ? { 1: 'Valmarín', 2: 'Puigserena' }[own.clubId]! : team.name);
    // The scene gets its three parts as one string, split by bars: home name, result, visitor
    // name.
    const board: [SceneName, string] = ['scoreboard', `${short(local)}|${result}|${short(visitor)}`];
    // The parity of the game id varies the pictures, so a game keeps its set as long as its id
    // stays the same.
    const odd = Number(game.id) % 2;
    const images = {
      won: odd ? [board, 'celebration' as const] : ['celebration' as const, board, 'target' as const, 'fans' as const],
      lost: [odd ? board : ('target' as const)],
      drawn: [board],
    };
    const text = paragraphs.map((paragraph) => `<p>${paragraph}</p>`).join('');
    // Club 2 has one category. For the other club the first is fixed and the second follows the
    // section: 102 gives 103, and the other section gives 102.
    const categories = own.clubId === '2' ? ['201'] : ['101', own.sectionId === '102' ? '103' : '102'];
    const post: Post = {
      hoursAgo,
      texts: { [own.clubId === '2' ? 'CA' : 'ES']: [title, text] },
      section: own.sectionId,
      images: images[ending],
      games: [game.id],
      teams: [own.id],
      categories,
    };
    // flatMap removes one level of array, so the pair is wrapped once more to come out whole.
    return [[own.clubId, post]];
  });
}
