// Checks the text catalogues against each other, against the fixed texts and against the keys that the code uses.
// Prints the file and key of each problem and fails if there are any. Run from the project's root.
import { existsSync, globSync, readdirSync, readFileSync } from 'node:fs';

/**
 * The catalogues are those of the working directory, while the lists of exceptions lie beside this
 * script, so it can check another folder, as its test does.
 */
const folder = 'src/assets/i18n';
const beside = (name) => readFileSync(`${import.meta.dirname}/${name}`, 'utf8');

const fixedTexts = JSON.parse(beside('fixed-texts.json'));
/** Texts that are identical to the Spanish ones. Add one only if that is the correct translation. */
const sameAsSpanish = JSON.parse(beside('same-as-spanish.json'));
/** These catalogues are near copies of another one, so they share its list. */
const copiedFrom = { 'en-us': 'en-GB', 'va-ES': 'ca-ES' };

/** Names and codes that are the same in every language. */
const names = new Set(
  `Club Zaldek OptimalWay TORNALI NIF NIE DNI CIF IBAN CVV SEPA SEO PNG JPG PDF XLSX px MB Facebook Instagram LinkedIn
  Federatio OW TikTok Twitch Twitter Vimeo YouTube Stripe Redsys WordPress Android iOS`.split(/\s+/),
);
/**
 * The anchors demand that every letter of a word belongs to the script, so one Latin letter inside
 * a Greek word is a fault. Languages without an entry are not tested for this.
 */
const scripts = { 'el-GR': /^\p{Script=Greek}+$/u, 'ru-RU': /^\p{Script=Cyrillic}+$/u };

/** Returns the keys that only Russian has: the form after 2 to 4 of each noun that changes at all. */
function fewForms(texts) {
  // For the key team_one the noun is team. Where the Russian texts of the two differ, team_few is
  // due as well; a noun whose text has a placeholder is left out. `spanish` is assigned further
  // down, so this may be called only after the catalogues are read.
  const nouns = [...spanish.keys()].filter((key) => key.endsWith('_one')).map((key) => key.slice(0, -'_one'.length));
  const changes = (noun) => texts.get(noun) !== texts.get(`${noun}_one`);
  return nouns
    .filter((noun) => texts.has(noun) && !texts.get(noun).includes('{{') && changes(noun))
    .map((noun) => `${noun}_few`);
}

/** Texts that are rendered as HTML; in any other text a tag would be shown literally. */
const markup = [
  /^global\.(login_layout\.subheader_text|navbar\.navtabs\..+)$/,
  /^module\.accounting\.(sepa|globa_talent)_document_label$/,
  /^module\.auth\.(accept_private_policy|data_protection_policy_accept|notifications_permission|club_access)$/,
  /^module\.club_settings\.(page_end_example|separator_example)$/,
  /^module\.club_settings\.description_(accounting|achievements|calendar|competition|injuries|inscriptions|publications)$/,
  /^module\.publications\.(link_automatic_publications|publications_facebook_need_vinculation)$/,
  /^module\.registrations\.accept_private_policy$/,
  /^module\.shared\.dialog\.(send-confirm-.+|info\.error-(import-users|format-import))$/,
  /^module\.shared\.dialog\.confirm\.delete-(team|user|permissions|user-danger|group|phase|competition|organization)$/,
  /^module\.shared\.dialog\.confirm\.delete-(user-from-category|categories|user-multiple)$/,
  /^module\.shared\.dialog\.confirm\.(validation|(un)?lock-.+|(un)?verify-users|mark-as-.+|remove-transactions)$/,
  /^module\.shared\.dialog\.confirm\.send-key-confirm$/,
  /^module\.store\.cannot_(purchase_date|buy_because)$/,
  /^module\.user\.(csv_model|merge_description)$/,
];

/** Key prefixes that screens complete with a code, with their codes (none if only the platform knows them). */
const roles = 'ACC ADM COA COO EDI FAN MEM PLA SDM SUP TFN TUT';
const sports = 'BLC BLM BLS FTA FTS FUT GIR HKC HKL KAR OTR PAD RUG TEM VOL';
const modules = 'accounting achievements calendar competition injuries inscriptions publications';
const notifications = `NTF.ACH NTF.CSUM NTF.CTRN NTF.EDGM NTF.EGM NTF.FTRN NTF.MSG NTF.NGM NTF.NXGM NTF.PTM NTF.PUB NTF.SUM
  TSK.AGM TSK.REG TSK.RPLA TSK.RTUT TSK.SUM TSK.TRN`;
/**
 * Each of these codes needs both a text under `module.user.` and one under
 * `module.user.description.`.
 */
const preferences = `club_notifications club_publications team_tag_publications comment_my_publications liked_publications
  comment_publication_team_favorite liked_my_publications achievements next_games_club finished_games_club game_proximity
  your_finished_games finished_games_your_groups trainings summonings transactions_notifications none_notifications`;
/**
 * The list works both ways. A key that the sources complete at run time must begin with one of
 * these entries, and each beginning joined with each of its codes must be a key of es-ES:
 * `global.title.scraper_` and groups make global.title.scraper_groups. For the roles, `$&of` adds
 * a second code to each, so ACC also demands ACCof.
 */
const completed = {
  'global.achievements.': '',
  'global.common.': 'male female other mixed photos videos album',
  'global.common.lateralityTypes.': 'LEFT RIGHT BOTH',
  'global.documents.': 'NIF NIE PSP LDF OTR',
  'global.editor.colours.': 'black white grey red orange yellow green blue purple',
  'global.in_app_notification.': 'attendance no_attendance summoned no_summoned',
  'global.in_app_notifications.': 'task_pending task_done',
  'global.in_app_notifications.no_': 'notifications tasks',
  'global.in_app_notifications.descriptions.': notifications,
  'global.in_app_notifications.titles.': notifications,
  'global.inscription.inscription_state.no_permission.': '1 2 3 4 5',
  'global.inscription.inscription_state.permission.': '1 2 3 4 5',
  'global.languages.':
    'CA-ES DE-DE EL-GR EN-GB EN-us ES-ES EU-ES FI-FI FR-FR GL-ES IT-IT NN-NO PT-PT RU-RU SV-SE VA-ES',
  'global.months.': 'january february march april may june july august september october november december',
  'global.navbar.bottom.': 'home more federations videos games clasification teams groups photos contact publish',
  'global.navbar.navtabs.': '',
  'global.permissions.': 'PUB COM NTF',
  'global.placeholder.': 'facebook twitter instagram tiktok youtube twitch linkedin',
  'global.positions.coach.': 'ENP ENA DEL PRF DLC FTP MED',
  'global.positions.player.': 'NO',
  'global.roles.': `${roles} ${roles.replace(/\w+/g, '$&of')}`,
  'global.sports.': sports,
  'global.table.export.': 'default transactions users',
  'global.table.headers.': '',
  'global.table.multiple_action_titles.': '',
  'global.table.not_found_messages.': '',
  'global.table.titles.': '',
  'global.title.scraper_': 'competitions phases groups teams',
  'global.validator.store_': 'min_birthdate max_birthdate',
  'module.accounting.':
    'PENDING PAID NOTPAID ERRORPAID VOIDED PENDINGCONFIRM CONFIRM TRA DOM CAS STR RDS GBT INT SEPANOIBAN SEPANOMANDATE SEPANOPAYER',
  'module.accounting.errors.': 'NOTRANSACTIONS NOBANKIDENTIFIER',
  'module.accounting.redsys_error_': 'DENIED EXPIRED',
  'module.accounting.stripeInfo_error_': 'card_declined expired_card other',
  'module.calendar.attendance.': 'assits late justify notjustify lesion sick',
  'module.calendar.event_type.': 'game birthdate training',
  'module.club_settings.description_': modules,
  'module.club_settings.modules.': modules,
  'module.competition.': 'league playoff',
  'module.games.': 'pending playing finished deferred absent',
  'module.injuries.': 'mild moderate severe game friendly training other contact contactless',
  'module.registrations.':
    'STRING TEXT BOOL CHECKBOX IMAGE FILE RADIOBUTTON SELECTOR POINTS MARK DATE TIME validate reject pending',
  'module.registrations.gender_': 'male female',
  'module.registrations.info_': '',
  'module.shared.dialog.confirm.': '',
  'module.shared.dialog.info.': '',
  'module.shared.sadmin_club.sports.': sports,
  'module.store.': 'recurrent punctual',
  'module.teams.': 'player coach coordinator member tutor supervised user',
  'module.user.': `BOTHACTIVE BOTHINACTIVE NOTONLYFAN HASINSCRIPTIONSREQUEST HASPUBLICATIONS HASCOMMENTS HASTRANSACTIONS
    HASROLEREQUESTS push_notifications mail_notifications ${preferences}`,
  'module.user.description.': preferences,
  'module.wordpress.status.':
    'publish future draft pending private trash auto-draft inherit request-pending request-confirmed request-failed',
  'module.user.group.': 'club publications my_publications comments games achievements trainings accounting',
};

/** The settings of a table name their texts by the last part of the key, and columns also those of its actions. */
const tableTexts = {
  title: ['headers', 'titles', 'multiple_action_titles'],
  configTitle: ['headers'],
  noDataMessage: ['not_found_messages'],
};
/**
 * Matches only literals in single quotes. The lookahead passes over a setting that is directly
 * followed by dontTranslateTitle.
 */
const tableSetting = /\b(title|configTitle|noDataMessage): '([\w-]+)'(?!,\s+dontTranslateTitle)/g;

/**
 * Problems are counted instead of thrown, so one run shows them all; the total decides the exit
 * status at the end.
 */
let problems = 0;
function report(file, key, problem) {
  problems++;
  console.error(`${file}: ${key} ${problem}`);
}

/**
 * The tree {a: {b: 'x'}} gives the pair a.b and x. Null, numbers and other values that are not
 * objects are kept as they are, for checkText to reject.
 */
function textsOf(tree, prefix = '') {
  return Object.entries(tree).flatMap(([name, value]) =>
    value && typeof value === 'object' ? textsOf(value, `${prefix}${name}.`) : [[prefix + name, value]],
  );
}

/** Returns the path of every key in the JSON text, including the duplicates that `JSON.parse` would drop. */
function writtenKeys(json) {
  // Holds one entry for each open brace: the key last read at that depth. {"a": {"b": 1, "b": 2}}
  // makes the path [a], then [a, b] twice, and the result is a, a.b, a.b.
  const path = [];
  const keys = [];
  // The second alternative consumes whole string values, so the braces of a placeholder like
  // {{season}} inside a text do not change the depth. It leaves `name` undefined, which tells a
  // value from a key.
  for (const [token, name] of json.matchAll(/"((?:[^"\\]|\\.)*)"\s*:|"(?:[^"\\]|\\.)*"|[{}]/g)) {
    if (token === '{') path.push('');
    else if (token === '}') path.pop();
    else if (name !== undefined) {
      path[path.length - 1] = name;
      keys.push(path.join('.'));
    }
  }
  return keys;
}

function readCatalogue(code) {
  const file = `${code}.json`;
  const bytes = readFileSync(`${folder}/${file}`);
  const json = bytes.toString();
  // Decoding puts U+FFFD in place of invalid bytes, so encoding the text again gives other bytes.
  // A byte order mark survives that round trip and needs a test of its own.
  if (json.startsWith('\uFEFF') || !bytes.equals(Buffer.from(json))) {
    report(file, 'the file', 'is not UTF-8 without a byte order mark');
  }
  const seen = new Set();
  for (const key of writtenKeys(json)) {
    if (seen.has(key)) report(file, key, 'is written twice');
    seen.add(key);
  }
  const generated = `${folder}/${code}.ts`;
  // Age is judged by content, not by file times: the generated module has to contain the JSON text
  // verbatim. A module that does not exist yet is no problem.
  if (existsSync(generated) && !readFileSync(generated, 'utf8').includes(json)) {
    report(`${code}.ts`, 'the module', `is older than ${file}: run "npm run generate"`);
  }
  try {
    return new Map(textsOf(JSON.parse(json)));
  } catch (error) {
    report(file, 'the file', `is not JSON: ${error.message}`);
    // An empty catalogue lets the other checks go on; each key of es-ES is then reported as
    // missing from this one, too.
    return new Map();
  }
}

/** The parts that a translation must copy unchanged from es-ES, in any order. */
const kept = { placeholders: /\{\{.*?\}\}/g, tags: /<[^>]*>/g };
/**
 * Sorting makes the order free, but number and spelling count: "{{b}} {{a}}" equals "{{a}} {{b}}",
 * while "{{ a }}" differs from "{{a}}".
 */
const found = (text, pattern) => (text.match(pattern) ?? []).sort().join(' ');

/** The words that a translation has to translate. */
function wordsOf(text) {
  // A blank takes the place of each removed part, lest the words on either side grow together.
  // Language codes such as EN-us go as well.
  const bare = text.replace(/\{\{.*?\}\}|<[^>]*>|https?:\S+|\b[A-Z]{2}-[A-Za-z]{2}\b/g, ' ');
  return (bare.match(/[\p{L}\p{M}]+/gu) ?? []).filter((word) => !names.has(word));
}

function checkText(code, key, text, reference) {
  const fixed = fixedTexts[code]?.[key];
  const wrong = (problem) => report(`${code}.json`, key, problem);

  // The tests below call string methods, so any other value has to end here.
  if (typeof text !== 'string' || !text.trim()) return wrong('has no text');
  if (fixed !== undefined && text !== fixed) wrong(`must read "${fixed}"`);
  if (text !== text.trim() && text !== fixed) wrong('begins or ends with a blank');
  if (text !== text.normalize('NFC')) wrong('has accents that are written apart from their letters (not NFC)');
  if (text.includes('<') && !markup.some((pattern) => pattern.test(key))) wrong('holds markup, shown as plain text');
  // es-ES has nothing to be compared with, and where its own value is no string, that is reported
  // in its own turn. A Russian _few form without a Spanish text stops here, too.
  if (code === 'es-ES' || typeof reference !== 'string') return;

  for (const [kind, pattern] of Object.entries(kept)) {
    const expected = found(reference, pattern);
    if (found(text, pattern) !== expected) wrong(`has not the ${kind} of es-ES: ${expected || 'none'}`);
  }
  const words = wordsOf(text);
  // The exceptions are texts, not keys, so one entry covers each key that reads so. Through
  // `copiedFrom`, en-us uses the list of en-GB.
  const accepted = [fixed, ...(sameAsSpanish[copiedFrom[code] ?? code] ?? [])];
  // A text without words to translate, like "IBAN {{n}}", may equal the Spanish one.
  if (text === reference && words.length && !accepted.includes(text)) wrong(`is still Spanish: "${text}"`);
  const foreign = scripts[code] && words.filter((word) => !scripts[code].test(word));
  if (foreign?.length) wrong(`is not in its own script: ${foreign.join(', ')}`);
}

const codes = readdirSync(folder)
  .filter((name) => name.endsWith('.json'))
  .map((name) => name.slice(0, -5));
/**
 * All catalogues are read before the first comparison, because each is measured against es-ES,
 * wherever that stands in the list.
 */
const catalogues = new Map(codes.map((code) => [code, readCatalogue(code)]));
const spanish = catalogues.get('es-ES');
for (const [code, texts] of catalogues) {
  const extra = code === 'ru-RU' ? fewForms(texts) : [];
  for (const key of [...spanish.keys(), ...extra]) if (!texts.has(key)) report(`${code}.json`, key, 'is missing');
  for (const [key, text] of texts) {
    if (spanish.has(key) || extra.includes(key)) checkText(code, key, text, spanish.get(key));
    else report(`${code}.json`, key, 'is not in es-ES.json');
  }
}
for (const [key, text] of catalogues.get('en-us') ?? []) {
  const same = text === catalogues.get('en-GB')?.get(key);
  // The first alternative frees whole groups from the comparison, such as all keys that begin with
  // module.games.date_range_; the second frees a single key.
  const isDate = /^module\.(games\.(description|date_range)_|admin\.from_to_week$)/.test(key);
  if (!same && !isDate && key !== 'global.common.other_config') report('en-us.json', key, 'differs from en-GB');
}
for (const [key, text] of catalogues.get('va-ES') ?? []) {
  const same = text.toLowerCase() === catalogues.get('ca-ES')?.get(key)?.toLowerCase();
  if (!same && key !== 'global.common.male') report('va-ES.json', key, 'differs from ca-ES by more than capitals');
}

for (const [prefix, suffixes] of Object.entries(completed)) {
  // Asking es-ES is enough, since the loop above has held the other catalogues to its keys.
  for (const suffix of suffixes.match(/\S+/g) ?? []) {
    if (!spanish.has(prefix + suffix)) report('es-ES.json', prefix + suffix, 'is missing: a screen needs it');
  }
}
for (const file of globSync('src/**/*.{ts,html}', { exclude: ['src/assets/**', 'src/**/*.spec.ts'] })) {
  const source = readFileSync(file, 'utf8');
  // The second group catches `${`, so `global.roles.${role}` yields the beginning `global.roles.`,
  // and 'global.button.save' a whole key. A key joined with + is known by its final dot or
  // underscore.
  for (const [, key, code] of source.matchAll(/['"`]((?:global|module)\.[\w.-]*)(\$\{)?/g)) {
    if (code || /[._]$/.test(key)) {
      // The beginning must stand in the list exactly: `module.user.` does not cover
      // `module.user.group.`.
      if (!(key in completed)) report(file, `${key}…`, 'is not among the beginnings that check-catalogues.mjs lists');
      // The data table appends the dot to the prefix itself.
    } else if (!spanish.has(key) && !(`${key}.` in completed)) report(file, key, 'is in no catalogue');
  }
  // Elsewhere a title: 'x' may be anything, so only sources that name one of the table types are
  // searched.
  if (!/\bTable(ConfigPrototype|RowConfig)\b/.test(source)) continue;
  for (const [, setting, name] of source.matchAll(tableSetting)) {
    const groups = tableTexts[setting];
    // One of the groups suffices: title: 'team' may find its text in headers, titles or
    // multiple_action_titles.
    if (groups.some((group) => spanish.has(`global.table.${group}.${name}`))) continue;
    report(file, `${setting}: '${name}'`, `has no text in global.table.${groups.join(' or ')}`);
  }
}

if (problems) process.exitCode = 1;
// The summary goes to the standard output and the problems to the error output, so a run without
// problems leaves the latter empty, which the test relies on.
console.log(`${codes.length} catalogues with ${spanish.size} keys: ${problems || 'no'} problems`);
