/*
 * Adds one complete club to records that other code has begun: the club itself, its administrator,
 * payment methods, teams, a league, a sign-up and, for each language, a menu and a welcome post.
 * createInternationalClub runs the steps and the helpers push into the same shared lists, so the
 * result is in `records` and not in the returned object. The club's languages are set before the
 * loop that reads them, and the fixed ids here must not clash with those of other clubs.
 */
import { basicMethods } from './accounting.ts';
import type { PaymentMethod } from './accounting.ts';
import { languages } from './catalogues.ts';
import { addAccount, addLeague, addRivals, addRounds } from './club-family.ts';
import type { Pair, Records } from './club-family.ts';
import { blankClub, clubImages, clubLanguages, section, seasonIds } from './clubs.ts';
import type { MenuItem } from './content.ts';
import type { Publication } from './news.ts';
import { giveRole } from './people.ts';
import type { InscriptionForm } from './registration-forms.ts';
import { formOf } from './registration-forms.ts';
import type { Inscription } from './registrations.ts';
import { blankTeam } from './teams.ts';

interface AllRecords extends Records {
  menuItems: MenuItem[];
  paymentMethods: PaymentMethod[];
  publications: Publication[];
  inscriptions: Inscription[];
  inscriptionForms: InscriptionForm[];
}

/**
 * These ids tie the records together. Team ids also begin with the club's number, as 61 and 62.
 */
const clubId = '6';
const sectionId = '601';

/** The title and the text of the club's welcome, by language code. */
const welcomes: Record<string, [title: string, text: string]> = {
  ES: ['Empieza la temporada', 'Ven a entrenar con nosotros. Aquí se juega en todos los idiomas.'],
  CA: ['Comença la temporada', 'Vine a entrenar amb nosaltres. Aquí es juga en totes les llengües.'],
  VA: ['Comença la temporada', 'Vine a entrenar amb nosaltres. Ací es juga en totes les llengües.'],
  GL: ['Comeza a tempada', 'Ven adestrar connosco. Aquí xógase en todas as linguas.'],
  EU: ['Denboraldia hastera doa', 'Zatoz gurekin entrenatzera. Hemen hizkuntza guztietan jokatzen da.'],
  EN: ['The season begins', 'Come and train with us. We play in every language.'],
  FR: ['La saison commence', 'Venez vous entraîner avec nous. Ici, on joue dans toutes les langues.'],
  DE: ['Die Saison beginnt', 'Komm zum Training. Bei uns wird in allen Sprachen gespielt.'],
  IT: ['Inizia la stagione', 'Vieni ad allenarti con noi. Qui si gioca in tutte le lingue.'],
  PT: ['A época vai começar', 'Venha treinar connosco. Aqui joga-se em todas as línguas.'],
  EL: ['Η σεζόν ξεκινά', 'Ελάτε να προπονηθείτε μαζί μας. Εδώ παίζουμε σε όλες τις γλώσσες.'],
  FI: ['Kausi alkaa', 'Tule harjoittelemaan kanssamme. Meillä pelataan kaikilla kielillä.'],
  NN: ['Sesongen starter', 'Kom og tren med oss. Her spiller vi på alle språk.'],
  RU: ['Сезон начинается', 'Приходите тренироваться с нами. Здесь играют на всех языках.'],
  SV: ['Säsongen börjar', 'Kom och träna med oss. Här spelar vi på alla språk.'],
};

/**
 * Each entry needs exactly two words: addTeams splits it at the space and makes the username from
 * the second.
 */
const players = ['Aino Virtanen', 'Eleni Pappa', 'Jonas Weber', 'Irina Sokolova', 'Maëlle Roux', 'Sindre Haugen'];

/**
 * Adds club 6, which offers every language. Its own names are not Spanish, so that Spanish on its pages can only come
 * from the application.
 */
export function createInternationalClub(today: Date, records: AllRecords) {
  const club = blankClub(clubId, 'Babel Basket', 'ES');
  Object.assign(club.record, {
    clubUrl: 'http://club6.localhost',
    clubImages: clubImages(clubId),
    section: [section(sectionId, '18', 'Basket', 'basket', 0)],
  });
  // Neither of these fonts has Greek or Cyrillic letters.
  Object.assign(club.styles, { fontMain: 44, fontGeneral: 3, primaryZaldek: '196,80,28', linkColor: '196,80,28' });
  Object.assign(club.styles, { navbarMenuBg: '198,70,16', navbarSubmenuBg: '197,70,22', secondaryZaldek: '20,80,42' });
  // Takes the whole catalogue, so a language added there also needs a text in `welcomes`.
  club.languages = clubLanguages(clubId, ...languages.map(({ code, region }) => `${code}-${region}`));
  records.clubs.push(club);
  giveRole(addAccount(records, 'adm6', 'Nora', 'Lindqvist'), 'ADM', clubId);

  const names = { STR: 'Babel Card', TRA: 'Babel Transfer', DOM: 'Babel Debit', CAS: 'Babel Cash' };
  // The new name is spread over a copy of the method. It is looked up by code, so a code that
  // `names` lacks would leave the method without a name.
  for (const method of basicMethods(clubId)) {
    records.paymentMethods.push({ ...method, name: names[method.code as keyof typeof names] });
  }
  addTeams(today, records);
  addSignUp(today, records);
  for (const { id, languageCode } of club.languages) {
    records.menuItems.push(...menuOf(id));
    // A code without a welcome stops the creation here, since undefined cannot be destructured.
    const [title, text] = welcomes[languageCode];
    // The posts share one master id, which marks them as versions of the same publication, while
    // the language id keeps their own ids apart: language 12 gives 9612.
    records.publications.push({
      ...{ id: `96${id}`, publicationMasterId: '9600', clubId, userId: null, languageId: id, title },
      ...{ text: `<p>${text}</p>`, date: new Date(today.getTime() - 2 * 86_400_000).toISOString() },
      ...{ isSet: false, isPrivate: false, active: true, informed: false },
      ...{ images: [], video: null, labels: [], likes: [] },
    });
  }
  return {};
}

function menuOf(languageId: string): MenuItem[] {
  // The order of these keys is the order of the menu, and the titles stay the same in every
  // language.
  const links = { 'Babel Teams': 'teams', 'Babel League': 'games', 'Babel Camp': 'registrations' };
  return Object.entries(links).map(([title, path], place) => {
    // Leaves each language a hundred numbers: language 12 gets 1200, 1201 and 1202, and language
    // 13 starts at 1300.
    const ID = Number(languageId) * 100 + place;
    return {
      ...{ ID, clubId, languageId, title, url: `/${path}`, description: path, object_id: String(ID) },
      ...{ object: 'custom', type: 'custom', menu_item_parent: 0, menu_order: place + 1, post_status: 'publish' },
    };
  });
}

/** Both teams play twice this week. */
function addTeams(today: Date, records: Records): void {
  const own = ['Babel U18', 'Babel U14'].map((name, place) =>
    blankTeam(`6${place + 1}`, clubId, seasonIds.running, sectionId, name),
  );
  records.teams.push(...own);
  // The squads must exist before the players are pushed into them below.
  for (const { id } of own) records.squads[id] = { players: [], coaches: [], coordinators: [] };
  players.forEach((name, place) => {
    const [firstName, lastName] = name.split(' ');
    const player = addAccount(records, lastName.toLowerCase(), firstName, lastName, `960${place}`);
    // All the players join the first team, so the second one has an empty squad.
    giveRole(player, 'PLA', clubId, own[0].id);
    records.squads[own[0].id].players.push(player.id);
  });

  // One rival for each own team, because the pairs below match them by position.
  const rivals = addRivals(records, own.length);
  // The league holds own teams and rivals alike, so both sides of a pair belong to the group.
  const group = addLeague(records, clubId, 'Babel Cup', 'Babel League', [...own, ...rivals]);
  const pairs = own.map(({ id }, place): Pair => [id, rivals[place].id]);
  addRounds(today, records, group, pairs, [1, 5]);
}

function addSignUp(today: Date, { inscriptions, inscriptionForms }: AllRecords): void {
  // Months count from 0, so the sign-up runs from 3 April of last year to 9 October of next year.
  // It is therefore open on whatever day the data is built.
  const camp: Inscription = {
    ...{ id: '1601', clubId, title: 'Babel Camp', description: '', seasonId: seasonIds.running, sections: [sectionId] },
    initialDate: new Date(Date.UTC(today.getFullYear() - 1, 3, 3, 10)).toISOString(),
    finalDate: new Date(Date.UTC(today.getFullYear() + 1, 9, 9, 10)).toISOString(),
    ...{ active: true, notStock: false, forTeam: false, tutorNumber: 1, private: false },
    privateData: { dates: [], teams: [], roles: [] },
    ...{ childInscriptions: [], parentInscriptions: [], childInscriptionsGroups: [] },
    inscriptionPrice: [{ id: '16010', price: 85.5, description: 'Babel Camp' }],
  };
  inscriptions.push(camp);
  // The form is derived from the finished sign-up, so the camp's fields must be complete by then.
  inscriptionForms.push(formOf(camp));
}
