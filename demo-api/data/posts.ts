/*
 * Supplies the hand-written posts of three clubs as plain data, keyed by club id. An entry gives
 * its age in hours instead of a date, scene names instead of pictures, and ids for its author,
 * section, teams and categories, so whoever reads the list has to resolve them. Optional fields
 * mark the special cases, such as a pinned, private, hidden or reported post, and an absent field
 * means the ordinary case. Only a type is imported, so nothing is loaded from the scene module at
 * run time.
 */
import type { SceneName } from '../pictures/scene.ts';

/**
 * The order of keys in texts carries meaning: club 2 writes CA before ES, so swapping them would
 * turn the translation into the original. Titles are plain text, while bodies are HTML with
 * paragraphs, lists, quotes and links, so new bodies need their tags closed and their special
 * characters escaped. A null body suits a post that lives from its pictures, like the album with
 * seven scenes. Captions use a vertical bar between their parts, as in "Puertas|abiertas" or the
 * three-part "Local|00:00|Visitante". No entry below sets both quiet and comments, which would
 * contradict each other.
 */
export interface Post {
  /**
   * Counts backwards, so a larger number means an older post. As the age is relative, the data
   * keeps no calendar date and doesn't grow stale. Recent entries give the hours directly, such as
   * 3, 20, 27 or 30, and the others go through days. Apart from a pinned post at the head, every
   * club's list runs from newest to oldest; keep that order when adding an entry, and choose an
   * age that no other post of the club has, so that sorting by time stays unambiguous.
   */
  hoursAgo: number;
  /** Title and text by language code; the first language is the one it was written in. */
  texts: Record<string, [title: string, text: string | null]>;
  /** The section whose sport appears in the post's images. */
  section?: string;
  /** The author's id. Without one, the post is by the club. */
  author?: string;
  /** The scenes to draw as images, some with a caption. */
  images?: (SceneName | [SceneName, string])[];
  /** Code of a YouTube video, or one of another provider. */
  video?: string | { type: 'vimeo' | 'facebook' | 'twitch'; code: string };
  /**
   * Names the tagged games one by one, whereas nextGames gives only a number and leaves the choice
   * of games to whoever reads the post. The hand-written preview in club 1 takes the second way
   * with nextGames set to 3, so it needs no game id and still fits when the fixtures change.
   */
  games?: string[];
  /** How many of the club's upcoming games the post is tagged with. */
  nextGames?: number;
  /**
   * Team ids as strings, the same kind of key that squads use: the post about shared cars names 13
   * and 14, and 13 is also the squad the demo junior joins. In the entries below a team id starts
   * with the digit of its club, so 11 to 17 appear under club 1 and 21 to 25 under club 2. A post
   * may name several teams, as the album does with 12, 13 and 14, or leave the field out when it
   * concerns the whole club.
   */
  teams?: string[];
  /**
   * Category ids are a separate series from section ids, although the numbers overlap: in the
   * preview post, 101 is both the section and a category, and the two have nothing to do with each
   * other. Below, the first digit again follows the club, so a post under club 2 uses 201 to 203
   * and one under club 3 uses 301 or 302. The list may be left out, as in the reported post about
   * season tickets.
   */
  categories?: string[];
  /**
   * Typed as the literal true, like the other flags here, so a post either carries the flag or
   * leaves it out, and writing false doesn't compile. At most one post per club is pinned below.
   * It stands first in its list although it is older than its neighbours: in club 1 the pinned
   * post is 221 hours old and the next one 3. A reader that sorts purely by age would therefore
   * lose its place at the top. Club 3 has no pinned post.
   */
  pinned?: true;
  /** For people with a role in the club only. */
  private?: true;
  /**
   * Independent of private, which narrows the audience to people with a role in the club; the
   * hidden example carries no private flag. That example is the draft of a dinner menu, still
   * waiting for confirmation, and it is also quiet, so it comes without comments. The entry stays
   * in the list with its age and category like any other, which means code that counts or shows
   * posts has to test the flag itself.
   */
  hidden?: true;
  /**
   * Marks a post that somebody has complained about, which is a different state from hidden: the
   * one example isn't hidden as well. It is a private sale by author 1009, and it combines several
   * rare cases in one entry, with anyLanguage although its only text is filed under ES, no
   * section, no images, no categories and no comments. Code that reads those optional fields can
   * be tried against it.
   */
  reported?: true;
  /** Written for no language in particular. */
  anyLanguage?: true;
  /** Nobody has commented on it. */
  quiet?: true;
  /** The number of comments; a few by default. */
  comments?: number;
}

/**
 * Turns whole days into hours and adds five, so days(2) is 53 and days(9) is 221. The extra hours
 * keep these posts off the exact time of day at which the data is read, and days(0) would still be
 * 5 hours in the past. The result increases with the count, so comparing the counts is enough to
 * order two entries; next to raw hours, compare the results, as 27 comes before days(2). It must
 * be defined above clubPosts, whose entries call it while the module loads; a const used before
 * its definition throws.
 */
const days = (count: number) => count * 24 + 5;

/** The clubs' hand-written posts. Game reports are generated in `reports.ts`. */
export const clubPosts: Record<string, Post[]> = {
  1: [
    {
      hoursAgo: days(9),
      pinned: true,
      texts: {
        ES: [
          'El sábado, puertas abiertas en el Pabellón del Faro',
          '<p>Ven a botar, a chutar y a conocernos. De <strong>10:00 a 13:30</strong> las dos pistas del Faro se abren a todo el que quiera probar el baloncesto o el fútbol sala, tenga la edad que tenga.</p><ul><li>10:00 · Juegos para los más pequeños</li><li>11:00 · Entrenamiento abierto con los equipos sénior</li><li>12:30 · Almuerzo popular en la explanada</li></ul><p>No hace falta apuntarse ni traer nada más que zapatillas de suela clara. Si te quedas con ganas, las <a href="/registrations">inscripciones</a> siguen abiertas.</p>',
        ],
        EN: [
          'Open day this Saturday at the Lighthouse Hall',
          '<p>Come and try basketball or futsal. From <strong>10 am to 1.30 pm</strong> both courts are open to everyone, whatever your age. Just bring trainers with light soles.</p>',
        ],
        CA: [
          'Dissabte, portes obertes al Pavelló del Far',
          '<p>Vine a provar el bàsquet o el futbol sala. De <strong>10.00 a 13.30</strong>, les dues pistes són teves.</p>',
        ],
      },
      section: '101',
      images: [['poster', 'Puertas|abiertas'], 'training', 'celebration'],
      categories: ['104', '106'],
    },
    {
      hoursAgo: 3,
      texts: {
        ES: [
          'Previa: una semana cargada y una copa por decidir',
          '<p>Pocas semanas vienen tan cargadas. El sénior masculino se juega el pase de copa, el femenino defiende su casa y la cantera sale de viaje.</p><p>Consulta horarios y pistas en el <a href="/games">calendario de partidos</a>. Y si puedes, ven: se nota.</p>',
        ],
      },
      section: '101',
      images: ['tactics'],
      nextGames: 3,
      categories: ['101'],
    },
    {
      hoursAgo: 27,
      author: '1005',
      texts: {
        ES: [
          'Convocatoria abierta: buscamos dos anotadores de mesa para los domingos',
          '<p>¿Te gusta el baloncesto y no se te escapa una? Formamos a dos personas para llevar el acta y el marcador en los partidos de casa. Es una mañana de domingo cada quince días, con bocadillo incluido.</p><p>Habla conmigo en cualquier entrenamiento del sénior femenino.</p>',
        ],
      },
      section: '101',
      teams: ['11'],
      categories: ['104'],
    },
    {
      hoursAgo: days(2),
      author: '1002',
      texts: {
        ES: [
          'Vega Sahuquillo: «En este pabellón aprendí a perder; ahora quiero ganar aquí»',
          '<p>Llegó al Valmarín con nueve años, en bicicleta y con una mochila más grande que ella. Hoy es la base titular del sénior femenino y estudia último curso de Fisioterapia.</p><p><strong>¿Qué recuerdas de tu primer entrenamiento?</strong><br>Que no llegaba al aro. Y que nadie se rio. Me dijeron: «ya llegarás», y me pasaron otra vez el balón.</p><p><strong>El equipo está arriba. ¿Hay presión?</strong><br>Hay ganas. La presión es levantarse a las seis para ir a prácticas y entrenar a las nueve de la noche. Lo demás es jugar.</p><p><strong>¿Qué le dices a una niña que empieza?</strong><br>Que falle mucho. Que pregunte. Y que se quede a ver los partidos de las mayores: nosotras también nos quedábamos.</p><blockquote>«El mejor pase es el que hace mejor a la de al lado.»</blockquote><p>En el próximo partido la veréis dirigir al equipo. Nosotros no nos lo perderíamos.</p>',
        ],
        EN: [
          'Vega Sahuquillo: “I learned to lose in this hall; now I want to win here”',
          '<p>She came to Valmarín at nine, on her bike, with a rucksack bigger than herself. Today she runs the senior women’s team from the point.</p><blockquote>“The best pass is the one that makes your team-mate better.”</blockquote>',
        ],
      },
      section: '101',
      images: ['star'],
      teams: ['11'],
      categories: ['107'],
    },
    {
      hoursAgo: days(3),
      texts: {
        ES: [
          'Nueva equipación: ya puedes recoger la tuya',
          '<p>Los pedidos de la primera tanda están en la secretaría. Recógelos de lunes a jueves, de 17:30 a 20:30, con el nombre del jugador y el número de pedido.</p><p>¿Talla equivocada? Cambiamos hasta final de mes, siempre que no se haya usado.</p>',
        ],
      },
      section: '102',
      images: [['poster', 'Nueva|equipación']],
      categories: ['104'],
    },
    {
      hoursAgo: days(4),
      author: '1002',
      texts: { ES: ['Álbum: la jornada del fin de semana en imágenes', null] },
      section: '101',
      images: ['celebration', 'fans', 'target', 'training', 'star', 'tactics', 'trophy'],
      comments: 12,
      teams: ['12', '13', '14'],
      categories: ['101', '102'],
    },
    {
      hoursAgo: days(5),
      private: true,
      texts: {
        ES: [
          'Solo socios: cambio de horario en la asamblea',
          '<p>La asamblea ordinaria pasa a las <strong>19:30</strong> en la sala de prensa del pabellón. El orden del día y las cuentas se pueden consultar en secretaría desde hoy.</p><p>Quien no pueda asistir puede delegar su voto por escrito.</p>',
        ],
      },
      categories: ['105'],
      quiet: true,
    },
    {
      hoursAgo: days(6),
      texts: {
        ES: [
          'Vídeo: así suena el Faro cuando juega el Valmarín',
          '<p>Un minuto de bocinas, zapatillas y gargantas. Sube el volumen.</p>',
        ],
      },
      video: 'demo0000101',
      section: '101',
      categories: ['104'],
    },
    {
      hoursAgo: days(8),
      texts: {
        ES: [
          'Los alevines del Faro estrenan biblioteca de balones',
          '<p>Funciona como cualquier biblioteca: te llevas un balón el viernes y lo devuelves el lunes. Hay cuarenta, de tres tamaños, y una sola norma: <em>que vuelva con historias</em>.</p><p>La idea salió de las familias del equipo y la ha hecho posible la Ferretería Poniente. Gracias.</p>',
        ],
      },
      section: '101',
      images: ['training', ['poster', 'Biblioteca|de balones']],
      teams: ['15'],
      categories: ['106'],
    },
    {
      hoursAgo: days(10),
      author: '1004',
      texts: {
        ES: [
          'Plan de desplazamientos: coches compartidos para los partidos de fuera',
          '<p>Este mes hay cuatro salidas de más de sesenta kilómetros. Hemos abierto una hoja en el corcho del pabellón para apuntar plazas libres.</p><ol><li>Apunta tu nombre y cuántas plazas tienes.</li><li>Salida siempre desde la explanada, cuarenta minutos antes de lo que creas.</li><li>Los menores, con autorización firmada.</li></ol>',
        ],
      },
      section: '101',
      teams: ['13', '14'],
      categories: ['106'],
    },
    {
      hoursAgo: days(12),
      texts: {
        ES: [
          'Taller de primeros auxilios para entrenadores y delegados',
          '<p>Tres horas, mucho muñeco y ninguna diapositiva. El personal de la Clínica Dársena nos enseña qué hacer —y qué no— ante un golpe, un esguince o un mareo.</p><p>Plazas: 24. Se cubren por orden de llegada.</p>',
        ],
      },
      images: [['poster', 'Primeros|auxilios']],
      categories: ['104'],
    },
    {
      hoursAgo: days(14),
      texts: {
        ES: [
          'Fútbol sala: un mes entero sin una sola ausencia en el cadete',
          '<p>Diez jugadores, ocho entrenamientos, cero excusas. Ni la lluvia, ni los exámenes, ni aquel martes sin luz en el polideportivo.</p><p>«Les pido que se hablen en la pista como se hablan en el vestuario», cuenta su entrenador. Se les oye, desde luego.</p>',
        ],
      },
      section: '102',
      images: ['celebration', 'target'],
      teams: ['17'],
      categories: ['106', '103'],
    },
    {
      hoursAgo: days(16),
      texts: {
        ES: [
          'Cerramos la pista 2 durante dos días para cambiar los tableros de las canastas, que ya tenían más años que la mitad de la plantilla sénior',
          '<p>Los entrenamientos de esos días pasan a la pista cubierta del IES La Almadraba, a la misma hora.</p>',
        ],
      },
      section: '101',
      images: ['target'],
      categories: ['104'],
      quiet: true,
    },
    {
      hoursAgo: days(18),
      author: '1009',
      reported: true,
      anyLanguage: true,
      texts: {
        ES: ['Vendo dos abonos de este año, fila 3', '<p>Este año no puedo ir. Escribidme por privado.</p>'],
      },
      quiet: true,
    },
    {
      hoursAgo: days(19),
      texts: {
        ES: [
          'Un paseo por el museo del club: cinco objetos y sus historias',
          '<p>En la vitrina de la entrada hay cosas que no brillan y que no cambiaríamos por nada:</p><ol><li>El primer silbato, comprado a escote.</li><li>Un acta de 1987 con una mancha de horchata.</li><li>La red que se cortó la noche del ascenso.</li><li>Una bota del 34, que marcó el gol mil.</li><li>El megáfono de la peña, que aún funciona. Por desgracia.</li></ol><p>¿Tienes algo guardado en casa? Tráelo. Lo cuidamos.</p>',
        ],
      },
      images: ['trophy', 'fans'],
      categories: ['104'],
    },
    {
      hoursAgo: days(21),
      texts: {
        ES: [
          'Campus del Faro: balón por la mañana, playa por la tarde',
          '<p>Una semana para niñas y niños de 6 a 14 años, con grupos por edad y monitores titulados del club. Incluye camiseta, almuerzo y una sorpresa el último día.</p><p>Los hermanos y los jugadores del club tienen descuento. Toda la información, en <a href="/registrations">inscripciones</a>.</p>',
        ],
        EN: [
          'Lighthouse Camp: ball in the morning, beach in the afternoon',
          '<p>A week for children from 6 to 14. Shirt and lunch included.</p>',
        ],
      },
      section: '101',
      images: [['poster', 'Campus|del Faro'], 'training'],
      categories: ['106', '104'],
    },
    {
      hoursAgo: days(23),
      author: '1005',
      texts: {
        ES: [
          'Por qué entrenamos sin balón los martes',
          '<p>Me lo preguntáis mucho, así que lo escribo una vez y lo cuelgo en el vestuario.</p><p>Sin balón se ve quién corre para ayudar. Se aprende a ocupar el sitio que deja una compañera, a hablar antes de girarse, a llegar medio segundo antes. Después, el jueves, el balón aparece y todo va más despacio. <strong>Ese medio segundo gana partidos.</strong></p><p>También, lo confieso, porque me gusta oír las zapatillas.</p>',
        ],
      },
      section: '101',
      images: ['tactics'],
      teams: ['11'],
      categories: ['107'],
    },
    {
      hoursAgo: days(25),
      texts: { ES: ['Vídeo: las diez mejores jugadas del mes', '<p>La número tres no debería ser posible.</p>'] },
      video: { type: 'vimeo', code: '900000102' },
      section: '102',
      categories: ['101'],
    },
    {
      hoursAgo: days(28),
      texts: {
        ES: [
          'Gracias a quienes limpiaron la playa con nosotros',
          '<p>Ciento doce personas, ochenta y tres sacos y un frigorífico. Repetiremos; el frigorífico esperamos que no.</p>',
        ],
      },
      images: ['fans'],
      categories: ['104'],
    },
    {
      hoursAgo: days(31),
      texts: {
        ES: [
          'Abierto el plazo para pedir beca de material',
          '<p>Que nadie deje de jugar por unas zapatillas. La comisión social estudia cada caso con discreción: basta con un correo a <a href="mailto:hola@valmarin.example">hola@valmarin.example</a>.</p>',
        ],
      },
      images: [['poster', 'Que nadie|se quede fuera']],
      categories: ['104', '106'],
      quiet: true,
    },
    {
      hoursAgo: days(34),
      author: '1002',
      texts: {
        ES: [
          'Así se prepara un pabellón: lo que pasa dos horas antes del salto inicial',
          '<p>A las diez se enciende la luz. A las diez y cinco, Emilio ya ha contado las sillas. Luego llegan el agua, las toallas, la mesa, el marcador que a veces quiere y a veces no.</p><p>Cuando entran los equipos, todo parece fácil. Es el mejor cumplido.</p>',
        ],
      },
      section: '101',
      images: ['training', 'target', ['scoreboard', 'Local|00:00|Visitante']],
      categories: ['104'],
    },
    {
      hoursAgo: days(37),
      hidden: true,
      texts: { ES: ['Borrador: menú de la cena de temporada', '<p>Pendiente de confirmar con el restaurante.</p>'] },
      categories: ['105'],
      quiet: true,
    },
    {
      hoursAgo: days(41),
      texts: {
        ES: [
          'Empezamos: foto de familia y ganas de balón',
          '<p>Ocho equipos entre las dos secciones, un centenar de licencias y un faro. Bienvenidos a otra temporada en el Valmarín.</p>',
        ],
      },
      images: ['celebration', 'trophy'],
      categories: ['104'],
    },
  ],
  2: [
    {
      hoursAgo: days(6),
      pinned: true,
      texts: {
        CA: [
          'Botifarrada popular de la Unió, diumenge al Camp del Molí',
          '<p>Brases a les onze, primera botifarra a la una. Porta gana; el pa amb tomàquet el posem nosaltres.</p><p>Tiquets al bar del camp i a la <strong>merceria de la plaça</strong>. Preu reduït per a menors de deu anys.</p>',
        ],
        ES: [
          'Butifarrada popular de la Unió, el domingo en el Camp del Molí',
          '<p>Brasas a las once. El hambre la traes tú; el pan con tomate lo ponemos nosotros.</p>',
        ],
      },
      section: '201',
      images: [['poster', 'Botifarrada|popular'], 'fans'],
      categories: ['202'],
    },
    {
      hoursAgo: 20,
      texts: {
        CA: [
          'El juvenil puja tres jugadors al primer equip',
          '<p>Faran la setmana amb els grans i, si tot va bé, diumenge seran a la banqueta. «No els pujo perquè siguin joves, sinó perquè són bons», diu en Narcís Planella.</p>',
        ],
      },
      section: '201',
      images: ['star'],
      teams: ['21', '23'],
      categories: ['203'],
    },
    {
      hoursAgo: days(3),
      texts: {
        CA: [
          'La gespa descansa: entrenaments al camp petit fins dijous',
          '<p>Hem ressembrat l’àrea nord. Si us plau, no hi passeu, ni de puntetes.</p>',
        ],
      },
      section: '201',
      images: ['tactics'],
      categories: ['202'],
      quiet: true,
    },
    {
      hoursAgo: days(8),
      texts: {
        CA: [
          'Handbol: obrim grup de base dimarts i dijous',
          '<p>Per a nenes i nens de 7 a 10 anys, de 17.30 a 18.45 al Pavelló de la Unió. El primer mes és de franc: es tracta de provar-ho.</p>',
        ],
      },
      section: '202',
      images: ['training', ['poster', 'Juga a|handbol']],
      categories: ['203'],
    },
    {
      hoursAgo: days(13),
      texts: {
        CA: [
          'Setanta anys de Molí: busquem fotografies',
          '<p>Preparem una exposició amb la història del camp. Remeneu calaixos, àlbums i capses de galetes: ho escanegem i us ho tornem el mateix dia.</p>',
        ],
      },
      section: '201',
      images: ['trophy', 'fans', 'celebration'],
      categories: ['202'],
    },
    {
      hoursAgo: days(20),
      texts: { CA: ['Vídeo: el gol de la temporada, de moment', '<p>Des de mig camp. I amb l’esquerra.</p>'] },
      section: '201',
      video: 'demo0000201',
      categories: ['201'],
    },
    {
      hoursAgo: days(27),
      texts: {
        CA: [
          'Reunió de famílies del futbol base',
          '<p>Dilluns a les vuit del vespre, a la sala polivalent. Parlarem de calendari, roba i torneigs.</p>',
        ],
      },
      section: '201',
      teams: ['25'],
      categories: ['203'],
      quiet: true,
    },
  ],
  3: [
    {
      hoursAgo: 30,
      texts: {
        ES: [
          'Sorteo de semifinales de la Copa del Litoral',
          '<p>Será en directo desde la Casa del Deporte, en cuanto se cierren los cuartos de final. Los cruces se juegan a doble partido.</p>',
        ],
      },
      images: ['trophy'],
      categories: ['301'],
    },
    {
      hoursAgo: days(4),
      texts: {
        ES: [
          'Curso de arbitraje: quince plazas y mucha red',
          '<p>Cuatro sábados por la mañana y prácticas en partidos de cantera. A partir de 15 años. La licencia del primer año corre a cargo de la Federación.</p>',
        ],
        EN: ['Referee course: fifteen places', '<p>Four Saturday mornings, open to anyone aged 15 or over.</p>'],
      },
      images: [['poster', 'Curso de|arbitraje']],
      categories: ['302'],
    },
    {
      hoursAgo: days(9),
      texts: {
        ES: [
          'Nuevo horario límite para comunicar aplazamientos',
          '<p>Los clubes deben avisar antes de las <strong>20:00 del miércoles</strong>. Después, solo se admitirán causas de fuerza mayor.</p>',
        ],
      },
      categories: ['301'],
      quiet: true,
    },
    {
      hoursAgo: days(16),
      texts: {
        ES: [
          'La liga femenina, más igualada que nunca',
          '<p>Cualquiera puede ganar a cualquiera. Y queda media temporada.</p>',
        ],
      },
      images: ['target', 'celebration'],
      categories: ['301'],
    },
    {
      hoursAgo: days(24),
      texts: { ES: ['Vídeo: cómo colocar la barrera, por Torre Lucía', '<p>Clase magistral en noventa segundos.</p>'] },
      video: 'demo0000301',
      categories: ['302'],
    },
  ],
};
