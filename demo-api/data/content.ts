// The clubs' content site: its pages and the menu at the top.
import { apiAddress } from '../settings.ts';

/**
 * One language version of a page. Its clubId is the first digit of the page id, so an id has to
 * stay in its club's range: 101 belongs to club 1 and 201 to club 2.
 */
export interface ContentPage {
  id: number;
  clubId: string;
  /** Shared by the language versions of a page. */
  masterId: string;
  /**
   * Null for a page without a language, such as the imported page 112.
   */
  languageId: string | null;
  /**
   * May hold HTML entities, as the ampersand in the title of page 108 does.
   */
  title: string;
  /**
   * HTML, except for page 107, which holds shortcodes of the page builder.
   */
  content: string;
  status: string;
  date: string;
}

/**
 * Parents and children sit in one flat list; menu_item_parent alone links them into a tree.
 */
export interface MenuItem {
  ID: number;
  clubId: string;
  languageId: string;
  title: string;
  url: string;
  /**
   * Tells what a custom entry leads to: publicationcategory for a category, the target word for an
   * application page. It is empty for content pages and plain links.
   */
  description: string;
  object: 'page' | 'custom';
  /**
   * The page id as a string for a page entry, otherwise the entry's own ID.
   */
  object_id: string;
  type: 'post_type' | 'custom';
  /**
   * ID of the parent entry, or 0 at the top level. It may refer to an ID that is not in the list,
   * as in the last item that menus returns.
   */
  menu_item_parent: number;
  menu_order: number;
  post_status: 'publish' | 'draft';
}

/**
 * A status left out becomes publish in contentPages, and an empty language id becomes null.
 */
type PagePlan = [id: number, masterId: string, languageId: string, title: string, content: string, status?: string];

/** A stored picture may lack the scheme of its data URL. */
const storedPicture =
  'image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mPU8Nv0HwADygIpCt3CUAAAAABJRU5ErkJggg==';

/** Returns a page with a bit of everything that one may hold, including a script that must never run. */
const families = (intro: string, items: string[], contact: string) =>
  `<p>${intro}</p><ul>${items.map((item) => `<li>${item}</li>`).join('')}</ul>` +
  `<p class="ql-align-center"><img src="${storedPicture}" alt="AMPA" width="64"></p>` +
  `<iframe class="ql-video" title="AMPA" src="${apiAddress('/assets/player/embed/familias')}" allowfullscreen></iframe>` +
  `<p><a href="http://localhost/club/contact">${contact}</a> · <a href="https://ampa.example/">ampa.example</a></p>` +
  '<script>document.title = "script"</script>';

/**
 * Yields ids 120 to 144 and master ids 420 to 444, which must not overlap those written out in
 * pages.
 */
const seasonReports = Array.from({ length: 25 }, (_, index): PagePlan => {
  // Index 0 gives 2025/26 and index 24 gives 2001/02, where the padding supplies the zero. Beyond
  // index 26 the short year would turn negative.
  const season = `${2025 - index}/${String(26 - index).padStart(2, '0')}`;
  const content = `<p>Equipos, resultados y cuentas de la temporada ${season}.</p>`;
  return [120 + index, String(420 + index), '11', `Memoria ${season}`, content];
});

/**
 * The position sets a page's date, so inserting an entry makes those after it 19 days older.
 */
const pages: PagePlan[] = [
  [
    101,
    '51',
    '11',
    'Nuestra historia',
    '<p>En 1987, un grupo de vecinos pintó una pista en el muelle viejo. Faltaban canastas, sobraban ganas. El primer partido se jugó con una red de pesca.</p><h2>Del muelle al Faro</h2><p>El pabellón llegó en 1996 y con él los equipos de cantera. En 2008 nació la sección de <strong>fútbol sala</strong>, que hoy llena la grada los miércoles.</p><blockquote>«Aquí no se ficha a nadie: se le presenta.»</blockquote><h2>Colores</h2><p>El azul es el del mar en invierno. El ámbar, el de la luz que lo barre cada ocho segundos.</p>',
  ],
  [
    102,
    '51',
    '12',
    'Our history',
    '<p>In 1987 a few neighbours painted a court on the old quay. There were no hoops yet, but plenty of players. The first game was played with a fishing net.</p><h2>From the quay to the lighthouse</h2><p>The hall opened in 1996, the futsal section in 2008.</p>',
  ],
  [
    103,
    '52',
    '11',
    'Instalaciones',
    '<p>Entrenamos y jugamos en tres pistas, todas a menos de diez minutos andando.</p><table><tbody><tr><th>Pista</th><th>Uso</th><th>Aforo</th></tr><tr><td>Pabellón Municipal del Faro</td><td>Baloncesto</td><td>640</td></tr><tr><td>Polideportivo Poniente</td><td>Fútbol sala</td><td>380</td></tr><tr><td>IES La Almadraba</td><td>Cantera</td><td>90</td></tr></tbody></table><p>El Faro dispone de acceso sin escalones, ascensor a la grada y cambiador.</p>',
  ],
  [
    104,
    '53',
    '11',
    'Normas de convivencia',
    '<ol><li>Se anima al equipo propio; al otro se le saluda.</li><li>El árbitro también está aprendiendo.</li><li>En la grada no se entrena.</li><li>Quien llega el último apaga la luz. Quien llega el primero, la enciende.</li></ol>',
  ],
  [105, '54', '11', 'Horarios de secretaría', '<p>De lunes a jueves, de 17:30 a 20:30.</p>'],
  [106, '55', '11', 'Memoria de la temporada', '<p>En preparación.</p>', 'draft'],
  // Made with the page builder of the content site, so it is shown in a frame.
  [
    107,
    '56',
    '11',
    'Proyecto deportivo',
    '[vc_row][vc_column][vc_column_text]Jugar, crecer, volver.[/vc_column_text][/vc_column][/vc_row]',
  ],
  [
    108,
    '57',
    '11',
    'Padres &amp; madres',
    families('Las familias también juegan.', ['Turnos de coche', 'Mesa de anotación'], 'Escríbenos'),
  ],
  [109, '57', '12', 'Mums &amp; dads', families('Families play too.', ['Car pools', 'Table officials'], 'Write to us')],
  [
    110,
    '57',
    '13',
    'Pares &amp; mares',
    families('Les famílies també juguen.', ['Torns de cotxe', 'Taula'], 'Escriu-nos'),
  ],
  [111, '58', '11', 'Actas de la junta', '<p>Solo para la junta directiva.</p>', 'private'],
  [112, '59', '', 'Página de la web antigua', '<p>Importada sin idioma.</p>'],
  ...seasonReports,
  [
    201,
    '61',
    '21',
    'Qui som',
    '<p>La Unió va néixer el 1954 al costat del molí, i allà continuem. Som futbol, som handbol i som la gent que hi ve.</p><h2>El camp</h2><p>Gespa natural, una tribuna de fusta i el millor entrepà de la comarca.</p>',
  ],
  [202, '61', '22', 'Quiénes somos', '<p>La Unió nació en 1954 junto al molino, y allí seguimos.</p>'],
  [
    301,
    '71',
    '31',
    'Reglamento de competición',
    '<p>Aplicable a todas las ligas y copas organizadas por la Federación.</p><ol><li>Los equipos se presentan con 30 minutos de antelación.</li><li>El acta se cierra en la mesa, con las dos firmas.</li><li>Los aplazamientos se piden antes del miércoles a las 20:00.</li></ol>',
  ],
];

/**
 * Dates count back from today, so the pages have the same age whenever the demo runs: the first is
 * 30 days old, the second 49 and the last, at index 39, 771.
 */
export const contentPages = (today: Date): ContentPage[] =>
  pages.map(([id, masterId, languageId, title, content, status = 'publish'], index) => ({
    id,
    clubId: String(id).charAt(0),
    masterId,
    languageId: languageId || null,
    title,
    content,
    status,
    date: new Date(today.getTime() - (index * 19 + 30) * 86_400_000).toISOString(),
  }));

/**
 * An entry is "title > target". A number is a page, "#slug" a category, a URL a plain link, and any other word one of
 * the application's own pages. A line starting with "-" is a child of the entry above; "(…)" marks a hidden entry.
 */
const menuTexts: Record<string, string> = {
  11: `Inicio > home
El club > 101
- Nuestra historia > 101
- Instalaciones > 103
- Normas de convivencia > 104
- Familias > 108
- Proyecto deportivo > 107
- Patrocinadores > sponsors
- Contacto > contact
Equipos > teams
Competición > games
- Partidos > games
- Clasificaciones > competitions
Noticias > #cronicas
- Crónicas > #cronicas
- Cantera > #cantera
- Entrevistas > #entrevistas
Galería > photo
- Fotos > photo
- Álbumes > album
- Vídeos > video
Inscripciones > registrations
Tienda > https://tienda.example/valmarin
(Memoria > 106)
(Foro > forum)`,
  12: `Home > home
The club > 102
- Our history > 102
- Sponsors > sponsors
- Contact > contact
Teams > teams
Games > games
- Fixtures and results > games
- Standings > competitions
Gallery > photo
Registrations > registrations`,
  13: `Inici > home
Equips > teams
Partits > games
Galeria > photo
Inscripcions > registrations
Contacte > contact`,
  21: `Inici > home
La Unió > 201
- Qui som > 201
- Patrocinadors > sponsors
- Contacte > contact
Equips > teams
Partits > games
- Calendari > games
- Classificació > competitions
Cròniques > #croniques
Inscripcions > registrations`,
  22: `Inicio > home
La Unió > 202
Equipos > teams
Partidos > games
Inscripciones > registrations
Contacto > contact`,
  31: `Inicio > home
Partidos > games
Clasificaciones > competitions
Reglamento > 301
Contacto > contact`,
  71: `Inicio > home
Equipos > teams
Partidos > games
Clasificaciones > competitions`,
  81: `Inicio > home
Equipos > teams
Partidos > games
Clasificaciones > competitions`,
};

/**
 * Parses menuTexts into one item per line. Integer-like keys are iterated in ascending order, so
 * items[0] is the Inicio entry of language 11, and the orphan added at the end takes its club,
 * language and address from it. The orphan's ID 1199 lies outside the 1100 to 1124 which that menu
 * uses.
 */
export function menus(): MenuItem[] {
  const items: MenuItem[] = [];
  for (const [languageId, text] of Object.entries(menuTexts)) {
    // Starts anew for each menu, so a child cannot attach to an entry of another language.
    let parent = 0;
    text.split('\n').forEach((line, index) => {
      // A hidden line starts with a bracket, so it is never a child as well.
      const hidden = line.startsWith('(');
      const child = line.startsWith('- ');
      // The child mark and the brackets go before the split, so "(Memoria > 106)" gives Memoria
      // and 106. A title therefore cannot hold brackets of its own.
      const [title, target] = line.replace(/^- |[()]/g, '').split(' > ');
      const isPage = /^\d+$/.test(target);
      const isLink = target.startsWith('http');
      // Leaves room for 100 lines per menu before ids run into the next language. El club, at
      // index 1 of language 11, gets 1101, and the lines with a dash below it take 1101 as their
      // parent.
      const ID = Number(languageId) * 100 + index;
      if (!child) parent = ID;
      // The target decides the address: 101 gives /content/page/101, #cronicas gives /cronicas,
      // teams gives /teams and a full URL stays as it is. The menu_order counts lines from 1,
      // parents and children alike.
      items.push({
        ID,
        clubId: languageId.charAt(0),
        languageId,
        title,
        url: isLink
          ? target
          : target.startsWith('#')
            ? `/${target.slice(1)}`
            : isPage
              ? `/content/page/${target}`
              : `/${target}`,
        description: isPage || isLink ? '' : target.startsWith('#') ? 'publicationcategory' : target,
        object: isPage ? 'page' : 'custom',
        object_id: isPage ? target : String(ID),
        type: isPage ? 'post_type' : 'custom',
        menu_item_parent: child ? parent : 0,
        menu_order: index + 1,
        post_status: hidden ? 'draft' : 'publish',
      });
    });
  }
  // The parent of this item no longer exists.
  return [...items, { ...items[0], ID: 1199, title: 'Antiguo blog', description: '', menu_item_parent: 999 }];
}
