/*
 * Describes, as plain data, which JSON bodies the writes of the demo API take. The constants are
 * fragments that `contract` reuses, by name or by spreading them into larger bodies, so a changed
 * field reaches every entry built on that fragment. A key ending in `?` may be missing, `nullable`
 * lets a present key hold null, an array with one element describes a list of such items, and a
 * literal stands for itself. The fragments are evaluated as the module loads, so each must stand
 * above its first use.
 */
import {
  any,
  base64,
  dataUrl,
  day,
  either,
  flag,
  id,
  instant,
  nullable,
  number,
  phone,
  record,
  text,
} from './core/shapes.ts';
import type { Shape } from './core/shapes.ts';

/**
 * A password as it travels, in place of the plain text. The receiver needs all three parts: the
 * salt to derive the key again, the iv to start deciphering, and the ciphertext itself. The shape
 * only asks for text, so it doesn't tell the encodings; the tests send salt and iv in hex, which
 * makes 512 and 32 digits, and the ciphertext in Base64. Sign-in, the first choice of a password
 * and its later change all use it, the last of them for the old and the new password alike.
 */
const enciphered = { salt: text, iv: text, ciphertext: text };
/**
 * Shared by the orders of accounting, publication and user categories. No entry has a position
 * number, unlike the order of the sections with its `ord`, so the sequence of the list has to
 * carry the order. A nested category names its parent beside its own id: `[{ id: '3' }, { id: '5',
 * categoryParent: '3' }]` puts 5 under 3. At the top level the parent is left out here, whereas
 * the `category` shape below wants the key with null.
 */
const order = { categories: [{ id: id, 'categoryParent?': id }] };

/**
 * The part of a new club that must be filled in. Only the full form uses it; a club made on the
 * way to a competition needs just a name, and the edits of a club spell out their own fields.
 * `languageRegion` may be null but not missing, so a language without a region still sends the
 * key: `{ languageCode: 'es', languageRegion: null }`.
 */
const club = { name: text, seasonType: text, appStatus: flag, languageCode: text, languageRegion: nullable(text) };
/**
 * Links that a new club may leave out. Editing a club doesn't reuse this fragment: there the same
 * four keys are required and nullable, so that a link can be emptied by sending null. A new club
 * has nothing to empty, and leaving the key out is enough. When a link is added, both places need
 * it, here as an optional key and in the edited club as a nullable one.
 */
const clubLinks = { 'clubUrl?': text, 'appUrlIos?': text, 'appUrlAndroid?': text, 'project?': text };
/**
 * The complete banner, sent alike for a new one and for an edited one, so an edit repeats the
 * fields that didn't change. Two smaller bodies go to the same address as the edit: one with only
 * `visible`, and one with only `position`. The latter takes its choices from this constant, so a
 * further position added here is at once allowed for moved banners too. The order of a whole
 * position has its own write, which takes a list of banner ids.
 */
const banner = { name: text, url: text, position: either('top', 'left', 'right'), visible: flag, order: number };
/**
 * One body serves new and edited venues, because both go to the same POST; `contract` adds an
 * optional `id`, and its presence is what marks an edit. Coordinates are numbers rather than text,
 * and both are required along with name and address, so a venue can't be sent with an address
 * alone. `mode` must be one of the two words in exactly this spelling.
 */
const venue = { latitude: number, longitude: number, name: text, address: text, mode: either('CLUB', 'API') };
/**
 * Both addresses are required text. As with venues, creating and editing share one POST, and the
 * edited form is this fragment with an `id` in front. Since the id is required in that form, a
 * body without it can only be a new redirection. A field added here becomes required in both.
 */
const redirection = { oldUrl: text, newUrl: text };
/**
 * What a page has whether it is new, copied or edited. The content is added in `contract`, because
 * it is required for a new page but optional for an edited one. The status has a second user: the
 * menu item takes `page.status` for its own status field, so a change to these two words reaches
 * the menu as well as the pages.
 */
const page = { title: text, status: either('publish', 'draft') };

/**
 * An accounting category, for creating and for editing. The parent must be present even at the top
 * level, where it is null: `{ name: 'Travel', categoryParent: null, active: true }`. Showing or
 * hiding a category sends `active` alone and goes to the same address as the edit, so that write
 * has two body shapes. Publication and user categories are described separately and have no parent
 * in their bodies; their nesting appears only in the order.
 */
const category = { name: text, categoryParent: nullable(id), active: flag, 'description?': text };
/**
 * Used for new and for edited savings accounts, so an edit sends name, profile and `active` again.
 * The IBAN is optional, which lets an account exist without a bank behind it. It is plain text
 * here, so the shape says nothing about its format or check digits. Hiding an account sends only
 * `active`, and the link to the neobank has a write of its own with a nullable id. The keys are
 * the names used in the body, so their spelling is part of the contract.
 */
const savingsAccount = { name: text, facturactionProfile: text, active: flag, 'description?': text, 'IBAN?': text };
/** Amounts are signed. */
const movement = {
  concept: text,
  value: number,
  date: instant,
  savingId: id,
  seasonId: id,
  sectionId: id,
  userId: nullable(id),
  description: text,
  'teamId?': nullable(id),
  'categoryId?': nullable(id),
  'billId?': nullable(id),
};
/** The status is missing where the payment method sets it. */
const payment = {
  paymentMethod: text,
  'payUserId?': nullable(id),
  'paymentStatus?': text,
  'paymentDate?': instant,
};

/**
 * What the settings of each payment method have in common. Cash sends just this; direct debit,
 * neobank, card gateway, card processor and transfer spread it and add a list of savings accounts,
 * each with a flag that allows the method there. The spread comes first, so keys written after it
 * win: the neobank narrows `description` from nullable to required text, and the card gateway
 * narrows `active` to true. Moving the spread below those keys would undo both.
 */
const method = { name: text, description: nullable(text), active: flag };

/**
 * Each number has three states: the key is missing, it is null, or it holds a phone. In an edit
 * this separates a number that isn't mentioned from one that is sent as empty: `{ phone1:
 * '600000000', phone2: null }` speaks about two numbers and says nothing of the third. Personal
 * data and both kinds of contact data use this. Clients and providers with a single number, and
 * the tutors of a sign-up, have narrower shapes of their own.
 */
const phones = { 'phone1?': nullable(phone), 'phone2?': nullable(phone), 'phone3?': nullable(phone) };
const addresses = {
  // What was emptied, or does not belong to another country, is "" or null.
  'userAddress?': [
    {
      'id?': id,
      'address?': text,
      countryId: id,
      'regionId?': nullable(id),
      'townId?': nullable(id),
      'postalCodeId?': text,
    },
  ],
  'userAddressRemove?': [id],
};

/**
 * What the club keeps about a person, shared by two screens that PATCH the same address. One adds
 * the exit time, the verified flag and further text, the other the medical observations. Every
 * field in both is optional, so a body such as `{ school: 'X' }` fits either entry, and the fields
 * alone don't always tell which screen has sent it. Making a field required here would break each
 * screen that sends only part of the data.
 */
const clubData = {
  'school?': text,
  'course?': text,
  'grade?': text,
  'member?': flag,
  'memberNumber?': text,
  'otherObservations?': text,
};

/**
 * New and edited injuries share this shape, and no key is optional: an edit sends the whole
 * injury, with null for what is unknown or hasn't happened yet. An open injury thus has an injury
 * date and null for the discharge dates. The key `instant` names the occasion and takes one of
 * four words or null; it has nothing to do with the imported shape `instant`, which the date
 * fields use. Body parts and types are lists of text, so one injury can carry several of each.
 */
const injury = {
  userId: id,
  medicalManagerId: nullable(id),
  title: text,
  description: nullable(text),
  injuryDate: instant,
  estimatedDischargeDate: nullable(instant),
  medicalDischargeDate: nullable(instant),
  sportDischargeDate: nullable(instant),
  injuryAs: either('contact', 'contactless', null),
  severity: either('mild', 'moderate', 'severe', null),
  instant: either('game', 'training', 'friendly', 'other', null),
  healthcareId: nullable(id),
  bodyPart: [text],
  type: [text],
};
/**
 * A treatment names its injury in the body, because the address of the write contains only the
 * club, or the treatment when it is edited. The full shape is sent in both cases. `finalDate` is
 * null while no end is known, whereas the start is required. The description must be text here,
 * unlike that of an injury, which may be null. The manager and the medical service may each be
 * null independently of the other.
 */
const treatment = {
  injuryId: id,
  title: text,
  description: text,
  medicalManagerId: nullable(id),
  healthcareId: nullable(id),
  initDate: instant,
  finalDate: nullable(instant),
};
/** Days for a whole day, else the local time with its offset. */
const training = {
  name: text,
  recurrent: flag,
  start: either(instant, day),
  end: either(instant, day),
  recurrence: nullable(text),
  timeZone: text,
  allDay: flag,
};
/**
 * One sheet covers the whole team for one training: a rating and notes for the session, then one
 * entry per person. POST creates it and PATCH replaces it at the same address, both with the full
 * shape. The word `attendance` appears twice, outside as the list and inside as the flag of one
 * person. `faultType` is neither optional nor nullable, so an entry carries one of the six words
 * even when the flag is true, spelled exactly as here.
 */
const attendanceSheet = {
  rating: number,
  notes: nullable(text),
  attendance: [
    {
      userId: id,
      attendance: flag,
      faultType: either('assits', 'late', 'justify', 'lesion', 'sick', 'notjustify'),
      notes: text,
    },
  ],
};

/**
 * The fields that can still change once a competition exists. A new one adds the organizer and the
 * season in `contract`; the edit takes this shape alone, so a body can't move a competition to
 * another organizer or season. Each age limit may be left out on its own, so a competition can
 * have a lower limit without an upper one: `{ minAge: 18 }`. The shape doesn't compare the two.
 */
const competition = {
  name: text,
  gender: either('male', 'female', 'mixed'),
  ruleId: id,
  'minAge?': number,
  'maxAge?': number,
};
/**
 * Phases travel in lists, even when a single one is edited. A new phase adds its `order`, and an
 * edited one adds its `id` but no order. Reordering sends id, title and order, with the type
 * optional; it reads `phase.type` from here, so a new kind of phase is allowed there as well. An
 * edit of one phase looks like `[{ id: '4', title: 'Final', type: 'playoff' }]`.
 */
const phase = { title: text, type: either('league', 'playoff') };
/**
 * The numeric part of a scoring rule, all six required, sent with a name for a new rule and for an
 * edited one. A rule that is in use has a separate body with the name alone, so its points stay as
 * they are: changing them would alter the standings that were counted with them. A number added
 * here therefore belongs to the editable part, and a rule in use won't send it.
 */
const points = {
  winPoints: number,
  drawPoints: number,
  losePoints: number,
  notShowedPoints: number,
  showedScore: number,
  notShowedScore: number,
};
/** Scores go with the statuses "playing" and "finished", the two flags with "teamNotShowed". */
const game = {
  status: either('pending', 'playing', 'finished', 'deferred', 'teamNotShowed'),
  date: instant,
  statistics: nullable(text),
  'localTeamId?': id,
  'visitorTeamId?': id,
  'localScore?': number,
  'visitorScore?': number,
  'localNotShowed?': flag,
  'visitorNotShowed?': flag,
  'round?': number,
  'stadiumId?': number,
};

/**
 * The form of a JSON Schema for an object: `properties` describes the questions by key, and
 * `required` lists the keys that must be answered. For example, `{ type: 'object', properties: {
 * size: { type: 'string' } }, required: ['size'] }` asks one compulsory question. Since
 * `properties` is an open record, this shape doesn't check the questions themselves. `required`
 * must be present even when nothing is compulsory, then as an empty list.
 */
const schema = { type: 'object', properties: record, required: [text] };
/**
 * The three question forms of a registration, and the titles that go with them. They are spread
 * into a new registration and into the edit of one that has no requests yet, all four keys
 * required each time. The other edit leaves them out, so questions stay fixed once somebody has
 * answered them. The answers come back under the same three form names, as records, when a sign-up
 * is sent or its answers are edited.
 */
const questions = { zaldekForm: schema, playerForm: schema, auxForm: schema, inscriptionInternalTitles: record };
/**
 * Registrations that hang on this one, either directly or through groups to choose from. `min` and
 * `max` belong to a group and may each be null: `{ min: 1, max: null }` sets a lower bound only.
 * The id of a group is nullable rather than optional, so a group that isn't stored yet sends the
 * key with null, where prices and products leave `id` out. Both lists are required wherever this
 * is spread, so an edit sends them even when they are empty.
 */
const relatedRegistrations = {
  childInscriptions: [id],
  childInscriptionsOptionalGroups: [
    {
      id: nullable(id),
      title: text,
      description: nullable(text),
      max: nullable(number),
      min: nullable(number),
      childInscriptions: [id],
    },
  ],
};
/**
 * Narrows down who a private registration is for, by dates, teams and roles. All three lists must
 * be present, so a criterion that isn't used is sent as an empty list. Several ranges may stand
 * side by side, and each end may be null. The ends are numbers, unlike the `day` text of the
 * registration's own dates, so the two can't be exchanged. It travels as the optional
 * `privateData` beside the required or optional flag `private`.
 */
const audience = {
  dates: [{ min: nullable(number), max: nullable(number) }],
  teams: [id],
  roles: [text],
};
/**
 * The image of a registration. A data URL carries its media type in front of the content, as in
 * `data:image/png;base64,...`, and so needs no field for it; logos and photos elsewhere in
 * `contract` send bare Base64 under `data` instead. The file name travels separately because the
 * URL has no room for it. In an edit the whole picture is optional and a new one is sent in full,
 * while removing it is said with `imageDelete: true`.
 */
const picture = { file: dataUrl, filename: text };
/**
 * Attaches an existing condition to a registration and says whether it must be accepted. The
 * wording isn't here: conditions are written and edited through their own address, and this refers
 * to them by id, so one condition can serve several registrations. New registrations send the full
 * list, and edits send only additions in this shape. At sign-up, the same id returns with
 * `checked` in place of `required`.
 */
const condition = { inscriptionCheckFormId: id, required: flag };
/**
 * A registration is sent in one body: its own data under `inscription`, and beside that the
 * questions, prices, conditions and picture. `contract` uses it twice, as the body of a
 * registration without a product and nested as `inscriptionData` in the write that creates the
 * product with its prices, so a change here concerns both. The two dates are left out when there
 * is no limit, not sent as null. The sections, the number of tutors and the team flag are required
 * here, though later they can be edited only while no request exists.
 */
const newRegistration = {
  inscription: {
    ...relatedRegistrations,
    title: text,
    description: text,
    seasonId: id,
    active: flag,
    private: flag,
    'privateData?': audience,
    'initialDate?': day,
    'finalDate?': day,
    forTeam: flag,
    tutorNumber: number,
    sections: [id],
  },
  ...questions,
  inscriptionPrices: [any],
  inscriptionRelationCheckForms: [condition],
  'image?': picture,
};
/**
 * What both edits of a registration share. The lists of related registrations and of deleted
 * groups are required, even if empty, while the other fields are sent only when they matter. The
 * dates are missing on purpose, because the two edits clear them differently: one sends
 * `initialDate: null`, the other leaves the date out and sends `inscriptionDelete: { initialDate:
 * true }`. Putting the dates here would force one of these ways on both.
 */
const editedRegistration = {
  ...relatedRegistrations,
  childInscriptionsOptionalGroupsDeleted: [id],
  'title?': text,
  'description?': text,
  'seasonId?': id,
  'active?': flag,
  'private?': flag,
  'privateData?': audience,
};
/**
 * Prices are edited by difference, not by sending the full list as a new registration does. An
 * entry to add needs its description and price, and may carry an id; the ones to remove are named
 * by id alone. For example, `{ inscriptionPricesAdd: [{ description: 'Kit', price: 30 }],
 * inscriptionPricesDelete: ['8'] }` exchanges one price for another. Both keys are optional, so an
 * edit that doesn't touch the prices sends neither. These are plain prices; those of a product
 * have a write of their own.
 */
const editedPrices = {
  'inscriptionPricesAdd?': [{ 'id?': id, description: text, price: number }],
  'inscriptionPricesDelete?': [id],
};

/** Amounts are minor units before tax. Ids stand only with what is stored already. */
const product = {
  title: text,
  savingId: id,
  mandatory: flag,
  productGroup: [
    {
      'id?': id,
      name: text,
      'description?': text,
      mandatory: flag,
      productGroupAttributes: [{ 'id?': id, name: 'title', values: [text] }],
      productGroupSub: [
        {
          'id?': id,
          name: nullable({ title: text }),
          stock: nullable(number),
          minBirthdate: nullable(number),
          maxBirthdate: nullable(number),
          gender: either('male', 'female', null),
          productGroupSubPrice: [
            {
              'id?': id,
              'name?': text,
              'description?': text,
              data: [
                {
                  'name?': text,
                  recurrent: flag,
                  'recurrence?': { initDate: day, rrule: text },
                  value: number,
                  tax: id,
                  paymentMethods: [text],
                },
              ],
            },
          ],
        },
      ],
    },
  ],
  productAdditional: [any],
  productImg: [any],
};
/** A registration without prices has an empty record. */
const purchases = [either({}, { productId: id, prices: [{ priceId: id, paymentMethod: [text] }] })];

/** A known person is named by id, a new one with all data. */
const tutors = [
  {
    'userId?': id,
    'owner?': flag,
    'userData?': record,
    'userClub?': { 'phone1?': phone, 'phone2?': phone },
    'userDocumentation?': { identificationDocumentType: text, identificationDocument: text },
    'UserPaymentInfo?': { 'id?': id, 'card?': any },
    'UserPaymentData?': { owner: text, IBAN: text, ownerIdentificationDocument: text },
  },
];
/**
 * The office's decision on a request. It is the whole body when there is nothing to pay, and
 * becomes `inscriptionData` beside the purchase when there is. Both `userId` and `userData` are
 * optional in the shape, so it doesn't enforce that one of them is given. The list of tutors is
 * required, and is empty for a person without any. The sports answers aren't part of it:
 * `playerForm` goes with the team, in a separate write.
 */
const acceptedRequest = {
  'userId?': id,
  // Beside a `userId`, these are the request's own data, as a visitor has sent them.
  'userData?': {
    'firstName?': text,
    'lastName?': text,
    'secondSurname?': nullable(text),
    'email?': text,
    'birthdate?': day,
    'birthplace?': text,
    'gender?': text,
    'clubsNotifications?': flag,
  },
  tutorData: tutors,
  zaldekForm: record,
  auxForm: record,
};

/**
 * The content of a message, without its recipients. `contract` adds those in two ways, as teams
 * with roles or as chosen user ids. `email` and `push` are separate parts because their texts may
 * differ, and each is needed only when its channel is used; the shape itself doesn't tie them to
 * `channel`. The count of the recipients goes to the same addresses but leaves out the content, so
 * a body without `link` is a question and not a message to send.
 */
const message = {
  channel: [text],
  force: flag,
  link: text,
  linkText: text,
  'email?': { subject: text, body: text },
  'push?': { title: text, body: text },
};
/**
 * Many users in one file: the CSV is Base64, and the two flags apply to all its rows instead of
 * being columns. `contract` adds an optional role and team, where the team is a number and not an
 * `id` as in most other bodies. The same address also takes single clients, providers and billing
 * profiles, again as CSV but with a required role out of three and without these flags, which is
 * how the two bodies differ.
 */
const importedUsers = { csv: base64, clubNotificationsResponsibleAll: flag, dataPrivacyAll: flag };

/**
 * The bodies that each write takes, by the screen that sends them. Writes that are not listed take no body. Ids in a URL
 * may be several, joined by commas.
 */
export const contract: Record<string, Record<string, Shape>> = {
  // Outside services

  'POST /1.1//statuses/update.json': {
    'post about a publication': { status: text },
  },
  'POST /api/2/neobank/banksListNOPSD2': {
    'neobank, list of banks': { lng: 'ES' },
  },
  'POST /api/2/neobank/sendCredentials': {
    // What is not asked or not known yet is "".
    'neobank, each step': {
      user: text,
      pass: text,
      pass2: text,
      pass3: text,
      service: text,
      accountId: text,
      product: text,
      authorizationId: text,
    },
  },
  'POST /dev/card-gateway': {
    'card gateway': record,
  },

  // The platform, by path

  'POST /auth/localEncrypt/token': {
    'sign-in': { 'clubId?': id, credentials: { username: text, password: enciphered } },
  },
  'POST /clubs': {
    'new club for a competition': { name: text },
    'new club': { ...club, ...clubLinks, 'sportCode?': text, 'febName?': text },
  },
  'PUT /clubs/:club': {
    'club listed in the general application, or not': { id: id, name: text, appStatus: flag, jerseys: [any] },
    'contact data': { name: text, contact: { name: text, phone: text, email: text, address: text } },
    'general data': {
      name: text,
      countryId: id,
      'regionId?': id,
      'townId?': id,
      postalCode: text,
      jerseys: [any],
    },
    'social links': { name: text, facebookUrl: text, instagramUrl: text, twitterUrl: text, youtubeUrl: text },
    'edited club': {
      id: id,
      name: text,
      'febName?': text,
      appStatus: flag,
      clubUrl: nullable(text),
      appUrlIos: nullable(text),
      appUrlAndroid: nullable(text),
      project: nullable(text),
      jerseys: [any],
    },
  },
  'POST /clubs/:club/accounting/categories': {
    'new category': category,
  },
  'PUT /clubs/:club/accounting/categories/:id': {
    'edited category': category,
    'category shown or hidden': { active: flag },
  },
  'POST /clubs/:club/accounting/savings': {
    'new savings account': savingsAccount,
  },
  'PUT /clubs/:club/accounting/savings/:id': {
    'edited savings account': savingsAccount,
    'savings account shown or hidden': { active: flag },
  },
  'PUT /clubs/:club/accounting/savings/:id/globaTalent/update': {
    'neobank unlinked': { globaTalentId: null },
    'neobank linked': { globaTalentId: id },
    'neobank linked without an id': {},
  },
  'POST /clubs/:club/accounting/sepa/create': {
    // Midnight UTC of each day.
    'new remittance': { name: text, startDate: instant, endDate: instant, payDate: instant, savingId: id },
  },
  'POST /clubs/:club/accounting/taxes': {
    'new tax': { title: text, percent: number },
  },
  'PATCH /clubs/:club/accounting/taxes/:id': {
    'edited tax': { title: text, percent: number },
  },
  'POST /clubs/:club/accounting/transaction': {
    'new movement': {
      ...movement,
      ...payment,
      sendMail: flag,
      'recurrence?': text,
      'purchaseId?': nullable(id),
      'requestId?': id,
      'forInscription?': true,
    },
    'new movement on its page': { ...movement, 'recurrence?': text, 'paymentStatus?': text, 'paymentMethod?': text },
  },
  'POST /clubs/:club/accounting/transaction/duplicate/:id': {
    'copied movement': { ...movement, ...payment, recurrent: false },
  },
  'PUT /clubs/:club/accounting/transaction/:ids': {
    'edited movement': { ...movement, ...payment, recurrent: false },
    'edited movement on its page': { ...movement, 'payUserId?': nullable(id) },
    'status of many movements': [{ paymentStatus: text, savingId: id, seasonId: id, value: number }],
    'one field of many movements': [
      {
        date: instant,
        savingId: id,
        paymentStatus: text,
        'concept?': text,
        'value?': number,
        'categoryId?': id,
        'userId?': id,
        'payUserId?': nullable(id),
        'description?': text,
        'paymentMethod?': text,
        'paymentDate?': instant,
        'seasonId?': id,
        'sectionId?': id,
        'teamId?': nullable(id),
      },
    ],
  },
  'PUT /clubs/:club/accountingorder': {
    'order of the categories': order,
  },
  'PATCH /clubs/:club/admin/sport_section/order': {
    'order of the sections': [{ ord: number, id: id }],
  },
  'PATCH /clubs/:club/admin/sport_sections/hasCompetition': {
    'competition settings': [{ id: id, hasCompetition: flag }],
  },
  'POST /clubs/:club/banners': {
    'new banner': banner,
  },
  'PUT /clubs/:club/banners/:banners': {
    'edited banner': banner,
    'banners shown or hidden': { visible: flag },
    'banners moved': { position: banner.position },
  },
  'POST /clubs/:club/banners_images': {
    'picture of a banner': { bannerId: id, data: base64 },
  },
  'POST /clubs/:club/calendar/config': {
    // The six lists are empty unless only some teams take attendance.
    'attendance settings': {
      attendance: flag,
      notifyAttendance: flag,
      attendanceTeams: flag,
      sectionsActive: [text],
      sectionsInactive: [text],
      seasonsActive: [text],
      seasonsInactive: [text],
      teamsActive: [text],
      teamsInactive: [text],
    },
  },
  'PATCH /clubs/:club/calendar/events/:team': {
    // `eventId` is the training's own, or with a type that of its series.
    'edited training': { ...training, eventId: id, calendarId: id, 'type?': either('multiple', 'all') },
  },
  'POST /clubs/:club/calendar/events/:team': {
    'new training': { ...training, type: 'training' },
  },
  'POST /clubs/:club/calendar/:team': {
    'new training calendar': { name: text, description: 'Temporada', type: 'training' },
  },
  'PUT /clubs/:club/categoriesorder': {
    'order of the publication categories': order,
  },
  'POST /clubs/:club/club_messages': {
    'contact form': {
      firstName: text,
      email: text,
      'phone?': number,
      title: text,
      description: text,
      dataProtection: {},
    },
  },
  'PATCH /clubs/:club/club_messages/:message': {
    'message read': { status: true },
  },
  'POST /clubs/:club/color': {
    "club's logo": { clubTransparent: text },
    // Colours are "H,S,L" or "#rrggbb". An image is a data URL when new, its present URL when untouched, or "".
    theme: {
      primaryZaldek: text,
      secondaryZaldek: text,
      primaryZaldekText: text,
      secondaryZaldekText: text,
      navbarMenuBg: text,
      navbarMenuText: text,
      navbarSubmenuBg: text,
      navbarSubmenuText: text,
      linkColor: text,
      linkSecondaryColor: text,
      fontGeneral: number,
      fontMain: number,
      navbar: text,
      navbarTitle: text,
      splash: text,
      navbarApp: text,
      background: text,
      player: text,
      coach: text,
      user: text,
      teamBackground: text,
      team: text,
      gameBackground: text,
      teamHeader: text,
      favicon: text,
    },
  },
  'POST /clubs/:club/config/language': {
    'new language': { code: text, active: false },
  },
  'PATCH /clubs/:club/config/language/:language': {
    'edited language': { active: flag, default: flag, code: text },
  },
  'POST /clubs/:club/create_menu/word': {
    'menu item': {
      menu: 'top-menu',
      'menu-item-db-id': either(text, number),
      'menu-item-object-id': either(text, number),
      'menu-item-object': text,
      'menu-item-parent-id': either(text, number),
      'menu-item-type': either('post_type', 'custom'),
      'menu-item-position': either(text, number),
      'menu-item-description': text,
      'menu-item-title': text,
      'menu-item-url': text,
      'menu-item-classes': '',
      'menu-item-status': page.status,
      languageId: id,
    },
  },
  'POST /clubs/:club/create_page/word': {
    'new or copied page': { ...page, content: text, languageId: nullable(id), 'pageMasterId?': id },
  },
  'PUT /clubs/:club/credentials': {
    'account of the content site': { url: text, username: text, 'password?': text, 'postImportUrl?': text },
  },
  'POST /clubs/:club/delete_menu/word': {
    'menu item removed': { id: either(id, number) },
  },
  'POST /clubs/:club/filter/tableModel/:model': {
    'rows of a table': {
      'limit?': number,
      'offset?': number,
      filter: record,
    },
  },
  'POST /clubs/:club/healthcare': {
    'new medical service': { title: text, description: text },
  },
  'PATCH /clubs/:club/healthcare/:entry': {
    'edited medical service': { title: text, description: text },
  },
  'PUT /clubs/:club/healthcareorder': {
    'order of the medical services': { categories: [id] },
  },
  'POST /clubs/:club/in_app_notifications/interact': {
    'notification opened': { notificationId: id },
  },
  'POST /clubs/:club/in_app_notifications/read': {
    'inbox read': { state: true },
  },
  'POST /clubs/:club/injury': {
    'new injury': injury,
  },
  'PATCH /clubs/:club/injury/:injury': {
    'edited injury': injury,
  },
  'POST /clubs/:club/injury/:injury/image': {
    'pictures of an injury': { url: dataUrl, fileName: text },
  },
  'POST /clubs/:club/injury/treatment': {
    'new treatment': treatment,
  },
  'PATCH /clubs/:club/injury/treatment/:treatment': {
    'edited treatment': treatment,
  },
  'POST /clubs/:club/inscription/:inscription/duplicate': {
    'copied registration': { title: text },
  },
  'PATCH /clubs/:club/inscription/:inscriptions': {
    'edited registration': {
      inscription: { ...editedRegistration, 'initialDate?': nullable(day), 'finalDate?': nullable(day) },
      'image?': picture,
      'imageDelete?': true,
      ...editedPrices,
    },
    'edited registration that has no requests yet': {
      inscription: {
        ...editedRegistration,
        'initialDate?': day,
        'finalDate?': day,
        'forTeam?': flag,
        'tutorNumber?': number,
        'sections?': [id],
      },
      'inscriptionDelete?': { 'initialDate?': true, 'finalDate?': true },
      'image?': picture,
      'imageDelete?': true,
      ...questions,
      ...editedPrices,
      'inscriptionRelationCheckFormsAdd?': [condition],
      'inscriptionRelationCheckFormsDelete?': [text],
    },
    'registrations shown or hidden': { inscription: { active: flag } },
  },
  'PUT /clubs/:club/inscription/:inscriptions/request/:requests': {
    'team of a request without sports data': { player: { teamId: id } },
  },
  'PATCH /clubs/:club/inscription/:inscriptions/request/:requests/edit': {
    'edited answers': { zaldekForm: record, auxForm: record, playerForm: record },
  },
  'PUT /clubs/:club/inscription/:inscriptions/request/:requests/team': {
    'team of a request': { userId: id, teamId: id, playerForm: record, 'number?': either(number, text) },
  },
  'PUT /clubs/:club/inscription/:inscriptions/request/:requests/user/multi': {
    'request accepted': acceptedRequest,
  },
  'POST /clubs/:club/inscriptionData/user/:user': {
    'known answers': { schema: text },
  },
  'POST /clubs/:club/inscriptions': {
    'new registration': newRegistration,
  },
  'POST /clubs/:club/inscriptions/checkform': {
    'new condition': { file: nullable(text), filename: nullable(text), description: text, visibility: flag },
    'new condition with a link': { title: text, description: text, visibility: flag },
  },
  'PATCH /clubs/:club/inscriptions/checkform/:condition': {
    // The document stays without `file` and `filename`.
    'edited condition': {
      description: text,
      visibility: flag,
      'title?': text,
      'file?': nullable(text),
      'filename?': nullable(text),
    },
  },
  'POST /clubs/:club/inscriptions/mail': {
    'new registration mail': { subject: text, message: text, actionUrl: text, actionTitle: text },
  },
  'PATCH /clubs/:club/inscriptions/mail/:mail': {
    'edited registration mail': { subject: text, message: text, actionUrl: text, actionTitle: text },
  },
  'PATCH /clubs/:club/inscriptions/mail/:mail/attach': {
    // All registrations of the mail, the earlier ones too.
    'registrations attached to a mail': { inscriptions: [id] },
  },
  'PATCH /clubs/:club/inscriptions/mail/:mail/detach': {
    'registration detached from a mail': { inscriptions: [id] },
  },
  'POST /clubs/:club/inscriptions/request': {
    // The owner is the tutor who pays, or the person.
    'sign-up at the office': { userId: id, inscriptionIds: [id], tutorOwnerId: id },
    'sign-up of a known person': { userId: id, inscriptionIds: [id] },
    'sign-up of a new person in the care of another': {
      userData: {
        firstName: text,
        lastName: text,
        'secondSurname?': text,
        birthdate: day,
        email: text,
        'gender?': text,
      },
      inscriptionIds: [id],
    },
    'sign-up of a new person': {
      userData: {
        firstName: text,
        lastName: text,
        secondSurname: nullable(text),
        birthdate: day,
        birthplace: text,
        email: text,
        'gender?': text,
        clubsNotifications: flag,
      },
      inscriptionIds: [id],
    },
  },
  'PATCH /clubs/:club/legalConfig': {
    'own cookie policy': { cookiesPol: true, cookiesText: text },
    'template for the cookie policy': { cookiesPol: false },
    'own legal notice': { legalNoticePol: true, legalNoticeText: text },
    'template for the legal notice': { legalNoticePol: false },
    'own privacy policy': { privacyPol: true, privacyText: text },
    'template for the privacy policy': { privacyPol: false },
  },
  'PUT /clubs/:club/logo': {
    "club's logo": { data: base64 },
  },
  'PATCH /clubs/:club/lopd': {
    'legal owner': {
      domainUrl: text,
      name: text,
      comercialName: text,
      socialAddress: text,
      nif: text,
      phone: text,
      email: text,
      expeditionDate: instant,
      expeditionNumber: text,
    },
  },
  'PATCH /clubs/:club/member': {
    'member number': { id: id, memberNumber: text },
    // Without a number the stored one stays.
    'member role for a user': { id: id, 'memberNumber?': text },
    'member role for many users': { id: [text], 'memberNumber?': null },
  },
  'POST /clubs/:club/menu/word': {
    'one menu item': { id: either(id, number), languageId: id },
    'whole menu': { menu: 'top-menu', languageId: id },
  },
  'POST /clubs/:club/mergeTeams': {
    // `teams` is the response on which the choice was made.
    'merged teams': { mergeTeams: [{ dstId: id, srcId: id }], teams: record },
  },
  'POST /clubs/:club/messages': {
    'message to teams and roles': {
      teams: [id],
      roles: [text],
      ...message,
    },
    'count of the recipients': { teams: [id], roles: [text], channel: [text], 'force?': flag },
  },
  'POST /clubs/:club/messages/advanced': {
    'message to chosen users': {
      userIds: [id],
      ...message,
    },
    'count of the recipients': { userIds: [id], channel: [text], force: flag },
  },
  'PUT /clubs/:club/modules': {
    modules: { modules: [{ column: text, status: either('true', 'false'), 'config?': record }] },
  },
  'PUT /clubs/:club/newregistration': {
    'user name and password': { username: text, password: enciphered, id: id, token: text },
  },
  'PATCH /clubs/:club/organizations/showClassification': {
    'competition settings': [
      {
        organizationId: id,
        hasFullClass: flag,
        competitionSeasons: [{ seasonId: id, showSeason: flag, competition: [{ competitionId: id, hasClass: flag }] }],
      },
    ],
  },
  'PATCH /clubs/:club/page/word/:page': {
    // A page of the page builder goes without its content.
    'edited page': { ...page, 'content?': text },
  },
  'POST /clubs/:club/payment/cash/config': {
    cash: method,
  },
  'POST /clubs/:club/payment/config': {
    // Without a secret key the stored one stays.
    'card keys': { allowStripe: flag, stripePublic: text, 'stripeSecret?': text },
  },
  'POST /clubs/:club/payment/dom/config': {
    'direct debit': {
      ...method,
      savings: [{ id: id, bankIdentifier: text, file: { hasFile: flag, file: text }, 'allowDom?': flag }],
    },
  },
  'POST /clubs/:club/payment/globaTalent/config': {
    neobank: {
      ...method,
      description: text,
      savings: [{ id: id, allowGlobaTalent: flag, file: { hasFile: flag, file: text } }],
    },
  },
  'POST /clubs/:club/payment/redsys/config': {
    // Without a key the stored one stays.
    'card gateway': {
      ...method,
      active: true,
      merchantCode: nullable(text),
      'merchantKey?': nullable(text),
      useToken: flag,
      savings: [{ id: id, allowRedsys: flag }],
    },
  },
  'POST /clubs/:club/payment/stripe/accounts/link/:user': {
    'stored card': { data: record },
  },
  'POST /clubs/:club/payment/stripe/config': {
    // Without a secret key the stored one stays.
    'card processor': {
      ...method,
      savings: [{ id: id, allowStripe: flag, stripeClientId: nullable(id) }],
      stripePublic: nullable(text),
      'stripeSecret?': nullable(text),
    },
  },
  'POST /clubs/:club/payment/transfer/config': {
    transfer: {
      ...method,
      savings: [{ id: id, allowTransfer: flag }],
    },
  },
  'POST /clubs/:club/permissions/:code/user': {
    'permission of a user': { userId: id, allow: flag },
  },
  'POST /clubs/:club/permissions/roles': {
    'permissions of the roles': Object.fromEntries(
      ['PUB', 'COM', 'NTF'].map((code) => [
        code,
        { ACC: flag, EDI: flag, COA: flag, COO: flag, TUT: flag, PLA: flag, MEM: flag, FAN: flag },
      ]),
    ),
  },
  'PUT /clubs/:club/position/:position/bannersorder': {
    'order of the banners': { banners: [id] },
  },
  'POST /clubs/:club/publications/categories': {
    'new publication category': { name: text, 'description?': text },
  },
  'PUT /clubs/:club/publications/categories/:categories': {
    'edited publication category': {
      'name?': text,
      'description?': text,
      languageId: id,
      languageCode: text,
    },
    'publication categories shown or hidden': { active: flag, languageId: id, languageCode: text },
  },
  'PUT /clubs/:club/publications/:publication': {
    // All images and categories, but only the teams and games that are new.
    'edited publication': {
      title: text,
      text: text,
      'date?': instant,
      isPrivate: flag,
      images: [id],
      'video?': text,
      teams: [id],
      categories: [id],
      games: [id],
      languageId: nullable(id),
      languageCode: nullable(text),
    },
    'publication pinned or unpinned': {
      isSet: flag,
      title: text,
      'text?': text,
      'images?': [id],
      'video?': text,
      'teams?': [id],
      'categories?': [id],
      'games?': [id],
      languageId: nullable(id),
      languageCode: nullable(text),
    },
  },
  'PUT /clubs/:club/publications/:publication/likes': {
    like: { liked: flag },
  },
  'PATCH /clubs/:club/publications/:publications': {
    'publication reported, or its report rejected': { informed: flag },
    'publications shown or hidden': { active: flag },
  },
  'PATCH /clubs/:club/publications/:publications/comments/:comments': {
    'comment reported, or its report rejected': { informed: flag },
    'reported comments removed, or shown again': { active: flag },
  },
  'POST /clubs/:club/publications/word': {
    'posts of the content site': {
      emailNotification: false,
      pushNotification: false,
      postOnFacebook: false,
      postOnTwitter: false,
    },
  },
  'POST /clubs/:club/pushNotification': {
    'push message to the club': { title: text, description: text, link: text },
  },
  'POST /clubs/:club/redirects': {
    'new redirection': redirection,
    'edited redirection': { id: id, ...redirection },
  },
  'POST /clubs/:club/registration': {
    // The second request answers what to do about a known person.
    'new account': {
      firstName: text,
      lastName: text,
      secondSurname: text,
      email: text,
      birthdate: day,
      dataProtection: true,
      clubNotificationsPermission: flag,
      'sendMail?': true,
      'force?': true,
    },
  },
  'POST /clubs/:club/registration/mail': {
    'activation mail from the office': { ids: [id] },
    'activation mail': { ids: [id], token: text, 'role?': text, 'focusId?': id },
  },
  'POST /clubs/:club/registration/mailvalidation': {
    'changed e-mail address confirmed': { id: nullable(id), token: nullable(text) },
  },
  'POST /clubs/:club/registration/validation': {
    'account confirmed': { id: id, token: text },
    'link checked': { id: id, token: text, onlyCheck: true },
  },
  'POST /clubs/:club/registrationcsv': {
    'new client, provider or billing profile': { csv: base64, role: either('CLI', 'PRO', 'PEF') },
    'new users': { ...importedUsers, 'role?': text, 'teamId?': number },
  },
  'POST /clubs/:club/reorder_menu/word': {
    'order of the menu': [
      {
        id: number,
        title: text,
        description: text,
        url: text,
        object: text,
        object_id: text,
        menuName: 'top-menu',
        menu: any,
        show: flag,
        updatingStatus: false,
        children: [record],
      },
    ],
  },
  'POST /clubs/:club/request': {
    'request to be a player': { role: 'PLA', 'focusId?': id },
    'request to be a tutor': { role: 'TUT', supervised: { firstName: text, lastName: text, birthdate: day } },
    'request to be a tutor, from a mail': { role: 'TUT', focusId: id },
  },
  'PATCH /clubs/:club/request/:requests': {
    'player accepted': { accepted: true, team: id, 'linkId?': id },
    'tutor accepted': { accepted: true, supervised: id },
    'requests rejected': { accepted: false },
  },
  'PATCH /clubs/:club/seo': {
    // The image is a data URL when new, its present URL when untouched, or null.
    'search engines': {
      titleHome: nullable(text),
      descriptionHome: nullable(text),
      pageEnd: nullable(text),
      separator: nullable(text),
      image: nullable(text),
      'index?': flag,
    },
  },
  'POST /clubs/:club/shop/buy': {
    'test of the card keys': { purchases: [{ priceId: '1', paymentMethod: 'STR', amount: 1 }] },
  },
  'PUT /clubs/:club/shop/inscription/:inscriptions/request/:requests/user': {
    'request with prices accepted': {
      inscriptionData: acceptedRequest,
      purchaseData: {
        transactions: [
          {
            concept: text,
            'description?': text,
            date: day,
            'recurrence?': text,
            paymentMethod: text,
            savingId: id,
            seasonId: id,
            sectionId: id,
            'teamId?': id,
            'categoryId?': id,
            taxName: text,
            taxValue: number,
            value: number,
            purchaseId: id,
          },
        ],
      },
      purchaseContent: { purchases },
    },
  },
  'PATCH /clubs/:club/shop/inscriptions/requests': {
    'sign-up sent': {
      inscriptionData: {
        zaldekForm: record,
        playerForm: record,
        auxForm: record,
        tutorData: tutors,
        checkForms: [{ inscriptionCheckFormId: id, checked: flag }],
        inscriptionRequestIds: [id],
        conditionsAccepted: true,
      },
      purchaseData: { purchases, forInscription: true },
    },
  },
  'POST /clubs/:club/shop/payment/pay': {
    // `data` and `purchases` are Base64 of JSON.
    'test of the card keys': { data: base64, purchases: base64, save: flag, originalData: any, purchaseId: id },
  },
  'POST /clubs/:club/shop/product': {
    'new registration with prices': { ...product, inscriptionData: newRegistration },
    // The product is replaced, or the registration gets its first one.
    'prices of a registration': { ...product, 'id?': id, 'inscriptionId?': id },
  },
  'PATCH /clubs/:club/shop/:purchase/edit': {
    'edited prices of a request': { purchases },
  },
  'POST /clubs/:club/sponsor': {
    'new sponsor': { name: text, url: text, img: dataUrl, category: text },
  },
  'PATCH /clubs/:club/sponsor/category': {
    'edited sponsor category': { name: text, visible: flag, sectionId: either(-1, text) },
  },
  'POST /clubs/:club/sponsor/category': {
    'new sponsor category': { name: text, visible: flag, sectionId: null },
  },
  'PATCH /clubs/:club/sponsor/category/visible': {
    'sponsor category shown or hidden': { visible: flag },
  },
  'POST /clubs/:club/sponsor/config': {
    'sponsor settings': { visible: flag, showCategory: flag, type: either('stack', 'swipe', 'list') },
  },
  'POST /clubs/:club/sponsor/table': {
    'order of the sponsors': [{ id: id, children: [{ id: id, order: number }] }],
  },
  'POST /clubs/:club/sponsor/table/category': {
    'order of the sponsor categories': [{ id: id, order: number }],
  },
  'PATCH /clubs/:club/sponsor/visibility': {
    'sponsors shown or hidden': { visible: flag },
  },
  'PATCH /clubs/:club/sponsor_id/:id': {
    'edited sponsor': { name: text, url: text, img: text, category: -1 },
  },
  'POST /clubs/:club/sport_section': {
    'new section': { name: text, sportId: id, visibility: flag },
  },
  'POST /clubs/:club/sport_section/:sections': {
    'edited section': { name: text, sportId: id, visibility: flag },
    'sections shown or hidden': { visibility: flag },
  },
  'PATCH /clubs/:club/team/:team/training/:event': {
    'edited attendance': attendanceSheet,
  },
  'POST /clubs/:club/team/:team/training/:event': {
    'new attendance': attendanceSheet,
  },
  'PATCH /clubs/:club/team/:team/training/:event/cancel': {
    'cancelled training': { notes: text, notify: flag },
  },
  'POST /clubs/:club/teams': {
    'new team': { name: text, seasonId: id, 'description?': text, 'sectionId?': id },
    'new team for a competition': { name: text, seasonId: id, target: id, sectionId: nullable(id) },
  },
  'POST /clubs/:club/teams/all': {
    'teams by id': { teams: [id] },
  },
  'PATCH /clubs/:club/teams/:team/coaches/:user': {
    'sports data of a coach': { coachOne: { numberSeasons: nullable(number), position: nullable(text) } },
  },
  'POST /clubs/:club/teams/:team/colors': {
    'colour of a team': { color: text },
  },
  'PUT /clubs/:club/teams/:team/players/:user': {
    // Weights are in grams.
    'sports data of a player': {
      playerOne: {
        number: nullable(number),
        numberSeasons: nullable(number),
        position: nullable(text),
        secondPosition: nullable(text),
        thirdPosition: nullable(text),
        sportsName: nullable(text),
        licenseNumber: nullable(text),
        coachOpinion: nullable(text),
      },
      userDataSeason: {
        laterality: either('LEFT', 'RIGHT', 'BOTH', null),
        height: nullable(number),
        weight: nullable(number),
        wingspan: nullable(number),
        equipment: { sizeShirt: nullable(text), sizeTrouser: nullable(text) },
      },
    },
  },
  'POST /clubs/:club/teams/:team/report': {
    'report of a team': { report: nullable(text) },
  },
  'POST /clubs/:club/teams/:team/teamRole/coach/:user/picture': {
    'picture of a coach': { data: base64 },
  },
  'POST /clubs/:club/teams/:team/teamRole/player/:user/picture': {
    'picture of a player': { data: base64 },
  },
  'PUT /clubs/:club/teams/:teams': {
    'edited team': {
      team: { name: text, description: text, seasonId: id },
      teamClub: { visibility: flag, sectionId: nullable(id) },
    },
    'edited team, by a super administrator': {
      team: { editableName: text, 'febName?': text, description: text, seasonId: id },
      teamClub: { visibility: flag, sectionId: nullable(id) },
    },
    'names of a competition team': {
      team: { name: text, 'editableName?': text, 'febName?': text },
      teamClub: { visibility: flag },
    },
    'teams shown or hidden': { team: { seasonId: id }, teamClub: { visibility: flag } },
  },
  'PATCH /clubs/:club/teams/:teams/:kind': {
    'people added to a team': { id: either(id, [id]) },
  },
  'PUT /clubs/:club/teamsorder': {
    'order of the teams': { teams: [id] },
  },
  'POST /clubs/:club/teamsvinculation': {
    "another club's team for a competition": { target: id, parent: nullable(id), sectionId: nullable(id) },
  },
  'POST /clubs/:club/twitter/auth': {
    'Twitter account linked': { token: text, oauthToken: text },
  },
  'POST /clubs/:club/users': {
    'users blocked or unblocked': { ids: [id], data: [{ id: id, locked: flag }] },
    'users removed': { ids: [id], data: [{ id: id, deletedAt: true }] },
  },
  'POST /clubs/:club/users/merge': {
    'merged users': { srcUser: text, dstUser: text },
  },
  'PATCH /clubs/:club/users/:tutor/supervised/:supervised': {
    'privacy set by a tutor': { dataPrivacy: flag, locked: flag, publicationPermissions: flag },
  },
  'PATCH /clubs/:club/users/:user': {
    'personal data': {
      ...clubData,
      'exitTime?': text,
      'verified?': flag,
      'extra?': text,
    },
    'club data': {
      ...clubData,
      'medicalObservations?': text,
    },
  },
  'POST /clubs/:club/users/:user/iban': {
    'bank account': { owner: text, iban: text, ownerIdentificationDocument: text },
  },
  'PUT /clubs/:club/users/:user/logo': {
    'photo of a user': { data: base64 },
  },
  'PATCH /clubs/:club/users/:user/medical': {
    // A new document has the id -1. Its image is a data URL when new, and its present name when untouched.
    'medical data': {
      allergies: nullable(text),
      observations: nullable(text),
      injuries: nullable(text),
      nutrition: nullable(text),
      psicology: nullable(text),
      privatePolicy: nullable(flag),
      sanitaryDocument: any,
      reconDate: either(day, instant, null),
      finalReconDate: either(day, instant, null),
      documentNumber: nullable(text),
      document: {
        id: either(id, number),
        identificationDocument: nullable(text),
        'imageDocument?': nullable(text),
        'url?': nullable(text),
        'number?': text,
        'name?': nullable(text),
        'documentType?': text,
        'identificationDocumentType?': text,
        'imageDocumentAux?': nullable(text),
      },
    },
  },
  'POST /clubs/:club/users/:user/notifications': {
    // An active entry is one that is not wanted.
    'notification settings': [{ type: text, section: text, active: flag }],
  },
  'POST /clubs/:club/users/:users/verify': {
    'users verified or not': { verified: flag },
  },
  'POST /clubs/:club/users_categories': {
    'new user category': { name: text, description: text },
  },
  'PUT /clubs/:club/users_categories/:categories': {
    'edited user category': { 'name?': text, description: text },
    'user categories shown or hidden': { active: flag },
  },
  'POST /clubs/:club/users_categories/link': {
    'users added to a category': { userId: either(id, [id]), category: id, process: 'add' },
    'user taken out of a category': { userId: either(id, [id]), category: id, process: 'remove' },
  },
  'PUT /clubs/:club/users_categoriesorder': {
    'order of the user categories': order,
  },
  'POST /clubs/:club/users_sepa/:user': {
    'direct-debit mandate': { name: text, file: dataUrl, filename: text },
  },
  'POST /clubs/:club/word/files': {
    'file in a text': { file: dataUrl },
  },
  'PATCH /clubs/config/:club': {
    'competition settings': {
      gamesWidgetActivation: flag,
      gamesMenuActivation: flag,
      fullCompetitionClassification: flag,
    },
    'general configuration': {
      'currency?': text,
      'roleRequestPermission?': flag,
      'registrationPermission?': flag,
      'seasonId?': nullable(id),
      'seasonType?': text,
      'languageCode?': text,
      'languageRegion?': nullable(text),
      'hideClubPubUser?': flag,
    },
  },
  'POST /clubs/:owner/maps/creation': {
    'new or edited venue': { 'id?': id, ...venue },
  },
  'POST /clubs/teams/:team/picture': {
    'picture of a team': { data: base64 },
  },
  'POST /competitions': {
    'new competition': { ...competition, organizationId: id, seasonId: id },
  },
  'PUT /competitions/:competition': {
    'edited competition': competition,
  },
  'PATCH /competitions/:competition/associated_teams': {
    'team enters a competition': { teamId: id },
  },
  'POST /competitions/:competition/phases': {
    'new phases': [{ ...phase, order: number }],
  },
  'PUT /competitions/:competition/phases': {
    'edited phase': [{ id: id, ...phase }],
    'order of the phases': [{ id: id, title: text, 'type?': phase.type, order: number }],
  },
  'POST /competitions/:competition/phases/:phase/groups': {
    'new groups': [{ title: text }],
  },
  'PUT /competitions/:competition/phases/:phase/groups': {
    'edited group': [{ id: id, title: text }],
    'order of the groups': [{ id: id, title: text, order: number, 'game?': number }],
  },
  'PUT /competitions/:competition/phases/:phase/groups/:group/associated_teams': {
    'teams of a group': [text],
  },
  'PATCH /competitions/scrapername': {
    'outside names of competitions': { competitions: [{ id: number, scraperName: text }] },
  },
  'POST /entity/vinculation': {
    'outside team as a new one': {
      clubId: id,
      entityTeamId: id,
      targetSectionId: id,
      teamData: { editableName: text },
    },
    "outside team as one of the club's": {
      clubId: id,
      entityTeamId: id,
      targetSectionId: id,
      clubTeamId: id,
      teamData: {},
    },
    'team removed': { type: 'DEL', inverse: true, clubTeamId: id, clubId: id, teamData: {} },
  },
  'POST /federatio/clubs': {
    'outside clubs, second source': { body: [{ federatioId: id, 'id?': id }] },
  },
  'POST /games': {
    'new game': { organizationId: id, groupId: id, ...game },
  },
  'PUT /games/:game': {
    'edited game': game,
  },
  'POST /games/map': {
    'map of a game': { stadiumId: id },
  },
  'PATCH /groups/scrapername': {
    'edited group': { groups: [{ id: number, title: text, scraperName: nullable(text) }] },
    'outside names of groups': { groups: [{ id: number, scraperName: text }] },
  },
  'POST /new/clubs/:club/publications': {
    'new publication': {
      asClub: flag,
      isPrivate: flag,
      title: text,
      text: text,
      images: [id],
      video: text,
      games: [id],
      categories: [id],
      teams: [id],
      emailNotification: flag,
      pushNotification: flag,
      postOnFacebook: flag,
      textForFacebook: '',
      postOnTwitter: flag,
      textForTwitter: '',
      languageId: id,
      languageCode: text,
      'publicationMasterId?': id,
    },
  },
  'POST /new/clubs/:club/publications/:publication/comments': {
    comment: { text: text },
  },
  'POST /optimal/clubs': {
    'outside clubs, first source': { body: [{ owId: id, owOrganizerId: id, 'id?': id }] },
  },
  'POST /organizations': {
    'new organizer': {
      name: text,
      countryId: id,
      regionId: id,
      townId: id,
      sportId: id,
      type: either('community', 'private'),
      ownerClubId: id,
      'url?': text,
    },
  },
  'PUT /organizations/:organization': {
    'edited organizer': {
      name: text,
      countryId: id,
      regionId: id,
      townId: id,
      type: either('community', 'private', 'zaldek'),
      'url?': text,
    },
  },
  'PUT /organizations/:organization/logo': {
    'logo of an organizer': { data: base64 },
  },
  'POST /organizations/:organization/rules': {
    'new scoring rule': { name: text, ...points },
  },
  'PUT /organizations/:organization/rules/:rule': {
    'edited scoring rule': { name: text, ...points },
    'scoring rule that is in use': { name: text },
  },
  'PATCH /phases/scrapername': {
    'outside names of phases': { phases: [{ id: number, scraperName: text }] },
  },
  'POST /publication_images': {
    'picture of a publication': { data: base64 },
  },
  'POST /reset_password_token': {
    'recovery mail': { search: text, clubId: id },
  },
  'POST /scraper/teams': {
    'clubs of outside teams': { teams: [{ clubId: number, name: text, scraperId: number, scraperCompetition: text }] },
  },
  'POST /users/device_tokens': {
    'device of the phone application': { deviceToken: text, clubId: id },
  },
  'PATCH /users/:user': {
    'personal data': {
      clubId: id,
      'firstName?': text,
      'lastName?': text,
      'secondSurname?': text,
      'gender?': text,
      'email?': text,
      'birthdate?': day,
      'birthplace?': nullable(text),
      'textBirthplace?': nullable(text),
      'civilState?': nullable(text),
      'userClub?': {
        'work?': nullable(text),
        'company?': nullable(text),
        'brotherNumber?': either(number, text, null),
        'familiarStatus?': nullable(text),
        ...phones,
      },
      'twitter?': nullable(text),
      'facebook?': nullable(text),
      'instagram?': nullable(text),
      'tittok?': nullable(text),
      'youtube?': nullable(text),
      'twitch?': nullable(text),
      'linkedin?': nullable(text),
      // A new document has the id "-1". An image is a data URL when new, and its present name when untouched.
      'userDocumentation?': [
        {
          id: id,
          identificationDocumentType: text,
          identificationDocument: text,
          'imageDocument?': nullable(text),
          'imageDocumentAux?': nullable(text),
        },
      ],
      'userDocumentationRemove?': [id],
      ...addresses,
    },
    'contact data': { clubId: id, 'userClub?': phones, ...addresses },
    'contact data of a client': {
      clubId: id,
      'firstName?': text,
      'email?': text,
      'userClub?': phones,
      'userCif?': [text],
      'userCifRemove?': nullable(text),
      ...addresses,
    },
    'client or provider': {
      clubId: id,
      'firstName?': text,
      'email?': text,
      'phone1?': nullable(phone),
      'userClub?': { phone1: nullable(phone) },
      'userCif?': [text],
      'userCifRemove?': nullable(text),
    },
    'billing profile': {
      clubId: id,
      'firstName?': text,
      'email?': text,
      'userCif?': [{ cif: text }],
      'facturationProfile?': { fiscalDay: number, fiscalMonth: number, code: text },
    },
    'address of a billing profile': {
      clubId: id,
      userAddress: [{ 'id?': id, address: text, countryId: id, postalCodeId: id }],
    },
    'address of a billing profile removed': { clubId: id, userAddressRemove: [id] },
    account: { clubId: id, 'email?': text, 'biography?': text },
    'user name': { clubId: id, username: text },
    'data protection accepted': { clubId: id, dataProtection: true },
    // Those under 14 are locked until a tutor has agreed.
    'first sign-in': {
      clubId: id,
      firstName: text,
      lastName: text,
      'secondSurname?': text,
      birthdate: day,
      dataProtection: true,
      'locked?': true,
      'validating?': true,
    },
    'own privacy': { dataPrivacy: flag },
    'short form': { clubId: id, 'firstName?': text, 'lastName?': text, 'email?': text, 'username?': text },
    'activation mail sent': { clubId: id },
    'user blocked or unblocked': { clubId: id, locked: flag },
    'user removed': { clubId: id, deletedAt: true },
  },
  'PUT /users/:user/logo': {
    'photo of a user': { data: base64 },
  },
  'PUT /users/:user/password': {
    'new password': { oldPassword: enciphered, newPassword: enciphered },
    'new password, from a mail': { newPassword: enciphered, token: text },
  },
};
