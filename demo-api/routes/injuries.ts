/*
 * Serves a club's injuries, with their treatments and images, to signed-in people. The routes look
 * records up through injuriesOf, which holds just the injuries that the caller may reach, so one
 * out of reach is answered as if it did not exist. Request bodies pass through injuryIn or
 * treatmentIn, which share careIn, before anything is stored. Answers are copies to which joined
 * and injuryRow add names and titles. Image files live in the upload store under their own keys
 * and have to be dropped together with their records.
 */
import { randomUUID } from 'node:crypto';
import { del, FileAnswer, get, patch, post, Refusal, signedIn } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, nextId } from '../core/records.ts';
import { db } from '../core/store.ts';
import { lookupModel, tableModel } from '../core/tables.ts';
import { dropFile, fileAt, keepFile } from '../core/uploads.ts';
import { injuryTypes, injuryZones } from '../data/injuries.ts';
import type { Injury, Treatment } from '../data/injuries.ts';
import { administers, dateIn, teamsLedBy } from '../domain/calendars.ts';
import { belongsTo, findPerson } from '../domain/people.ts';
import { notificationIcon } from '../pictures/badge.ts';
import { svg } from '../pictures/svg.ts';

const base = '/clubs/:club/injury';

/** The session decides the reach: everybody for administrators, else one's own players and family. */
function reaches(call: Call, userId: string): boolean {
  if (administers(call) || call.me!.id === userId || call.me!.supervised.includes(userId)) return true;
  // A team without a squad entry yields undefined, which counts as no reach.
  return teamsLedBy(call).some((teamId) => db.squads[teamId]?.players.includes(userId));
}

/**
 * The filter makes a new array, so sorting leaves db.injuries in its own order, but the elements
 * are the stored objects: routes change the store through them. Injuries of people who can't be
 * found are left out. The dates are ISO strings, so comparing text puts the newest first.
 */
const injuriesOf = (call: Call) =>
  db.injuries
    .filter(({ clubId, userId }) => clubId === call.club.id && findPerson(userId) && reaches(call, userId))
    .sort((a, b) => b.injuryDate.localeCompare(a.injuryDate));
const injuryOf = (call: Call, id: string = call.params['injury']) =>
  findOr404(injuriesOf(call), id, 'EINJURYNOTEXISTS');

function nameOf(userId: string | null) {
  const person = db.people.find(({ id }) => id === userId);
  return person ? [person.firstName, person.lastName, person.secondSurname].filter(Boolean).join(' ') : null;
}

const joined = <Row extends Injury | Treatment>(row: Row) => ({
  ...row,
  medicalManager_id: row.medicalManagerId,
  medicalManager_firstName: nameOf(row.medicalManagerId),
  healthcare_title: db.healthcares.find(({ id }) => id === row.healthcareId)?.title ?? null,
});

/**
 * Zones and types come out in the order of their catalogues, not in that of the injury's ids, and
 * an id unknown to the catalogue is dropped.
 */
const injuryRow = (injury: Injury) => ({
  ...joined(injury),
  user_id: injury.userId,
  user_firstName: nameOf(injury.userId),
  injuryBodypart: injuryZones.filter(({ id }) => injury.bodyPart.includes(id)),
  injuryType: injuryTypes.filter(({ id }) => injury.type.includes(id)),
  injuryTreatment: db.treatments.filter(({ injuryId }) => injuryId === injury.id).map(joined),
});

/**
 * The sport discharge outranks the medical one, so it is tested first. A missing or future date
 * has not passed: a medical discharge yesterday with a sport discharge next week gives 'medical'.
 */
function statusOf({ sportDischargeDate, medicalDischargeDate }: Injury): string {
  const hasPassed = (date: string | null) => !!date && Date.parse(date) < Date.now();
  if (hasPassed(sportDischargeDate)) return 'recovered';
  return hasPassed(medicalDischargeDate) ? 'medical' : 'injured';
}

// These rows carry whole zone and type objects under the two names, so `keys` points to the plain
// ids that the row still holds in bodyPart and type.
tableModel('Injury', {
  right: signedIn,
  rows: (call) => injuriesOf(call).map(injuryRow),
  keys: { injuryBodypart: (row) => row['bodyPart'], injuryType: (row) => row['type'] },
});

// Unlike the table, this gives plain ids for zones and types. The status is worked out on each
// call because it changes with the passing of time.
lookupModel('Injury', {
  right: signedIn,
  rows: (call) =>
    injuriesOf(call).map((injury) => ({
      ...injury,
      status: statusOf(injury),
      injuryBodypart: injury.bodyPart,
      injuryType: injury.type,
    })),
  choices: ['status', 'severity', 'injuryAs', 'instant', 'injuryBodypart', 'injuryType'],
});

get(`${base}/types`, signedIn, () => injuryTypes);
get(`${base}/zones`, signedIn, () => injuryZones);

/** Reads what injuries and treatments have in common. */
function careIn({ body, club }: Call) {
  // A field left out becomes null. As the patch routes assign the whole result, leaving a manager
  // out of a change clears the stored one.
  const { title, medicalManagerId = null, healthcareId = null } = body;
  if (!String(title ?? '').trim()) throw new Refusal(400, 'EINVALIDINJURY');
  if (medicalManagerId) memberId(medicalManagerId, club.id);
  if (healthcareId)
    findOr404(db.healthcares, ({ id, clubId }) => id === healthcareId && clubId === club.id, 'EHEALTHCARENOTEXISTS');
  return { title, medicalManagerId, healthcareId };
}

const memberId = (userId: unknown, clubId: string) =>
  findOr404(db.people, (person) => person.id === userId && belongsTo(person, clubId), 'EUSERNOTEXISTS').id;

/**
 * An end on the start date passes and one before it is refused: with a start of 2024-03-05, an end
 * of 2024-03-04 gives EINVALIDDATE. A missing end stays null.
 */
function endIn(end: string | null | undefined, start: string): string | null {
  if (end && dateIn(end) < dateIn(start)) throw new Refusal(400, 'EINVALIDDATE');
  return end ? dateIn(end).toISOString() : null;
}

// Treatments

const treatmentIn = (call: Call) => ({
  ...careIn(call),
  description: call.body.description ?? '',
  initDate: dateIn(call.body.initDate).toISOString(),
  finalDate: endIn(call.body.finalDate, call.body.initDate),
});

/**
 * Treatments are searched across clubs, so injuryOf is called just for its refusal when the injury
 * belongs elsewhere or is out of reach.
 */
function treatmentOf(call: Call): Treatment {
  const treatment = findOr404(db.treatments, call.params['treatment'], 'ETREATMENTNOTEXISTS');
  injuryOf(call, treatment.injuryId);
  return treatment;
}

post(`${base}/treatment`, signedIn, (call) => {
  const treatment = {
    id: nextId(db.treatments),
    injuryId: injuryOf(call, call.body.injuryId).id,
    ...treatmentIn(call),
  };
  db.treatments.push(treatment);
  return joined(treatment);
});

// Both arguments are evaluated before Object.assign runs, so a refused body leaves the treatment
// as it was. treatmentIn returns no injuryId, which keeps the treatment on its injury.
patch(`${base}/treatment/:treatment`, signedIn, (call) => joined(Object.assign(treatmentOf(call), treatmentIn(call))));

del(`${base}/treatment/:treatment`, signedIn, (call) => {
  db.treatments.splice(db.treatments.indexOf(treatmentOf(call)), 1);
  return { success: true };
});

// Images

/** Is no path of the API, so that the open route of uploaded pictures cannot serve these. */
const storeKey = (fileId: string) => `injury:${fileId}:`;

/**
 * Pictures are fetched by fileId and deleted by id, hence the key. The search covers reachable
 * injuries, so an image follows the access rules of its injury.
 */
const injuryWithImage = (call: Call, key: 'id' | 'fileId') =>
  findOr404(
    injuriesOf(call),
    ({ injuryImage }) => injuryImage.some((image) => image[key] === call.params['image']),
    'EIMAGENOTEXISTS',
  );

get(`${base}/image/:image`, signedIn, (call) => {
  injuryWithImage(call, 'fileId');
  return fileAt(storeKey(call.params['image'])) ?? new FileAnswer('image/svg+xml', svg(notificationIcon('NTF_FTRN')));
});

del(`${base}/image/:image`, signedIn, (call) => {
  const { injuryImage } = injuryWithImage(call, 'id');
  // injuryWithImage has already matched this id, so findIndex can't return -1, which would make
  // splice remove the last image.
  const [image] = injuryImage.splice(
    injuryImage.findIndex(({ id }) => id === call.params['image']),
    1,
  );
  dropFile(storeKey(image.fileId));
  return { success: true };
});

post(`${base}/:injury/image`, signedIn, (call) => {
  const { injuryImage } = injuryOf(call);
  if (!String(call.body.url).startsWith('data:image/')) throw new Refusal(400, 'EINVALIDFILE');
  // The id is numbered over the images of all injuries, because the delete route finds an image by
  // its id alone.
  const image = { id: nextId(db.injuries.flatMap((injury) => injury.injuryImage)), fileId: randomUUID() };
  keepFile(storeKey(image.fileId), call.body.url);
  injuryImage.push(image);
  return image;
});

// Injuries

function injuryIn(call: Call) {
  // A single value or a list is accepted: 'x' becomes ['x'] and a missing one []. The discharge
  // dates are each compared with the injury date, not with one another.
  const { description = null, injuryAs = null, severity = null, instant = null, bodyPart, type, ...dates } = call.body;
  return {
    ...careIn(call),
    ...{ description, injuryAs, severity, instant, bodyPart: [bodyPart ?? []].flat(), type: [type ?? []].flat() },
    injuryDate: dateIn(dates.injuryDate).toISOString(),
    estimatedDischargeDate: endIn(dates.estimatedDischargeDate, dates.injuryDate),
    medicalDischargeDate: endIn(dates.medicalDischargeDate, dates.injuryDate),
    sportDischargeDate: endIn(dates.sportDischargeDate, dates.injuryDate),
  };
}

get(base, signedIn, (call) => {
  const players = db.squads[call.query['teamId'] ?? '']?.players ?? [];
  return injuriesOf(call)
    .filter(({ userId }) => players.includes(userId))
    .map(injuryRow);
});

post(base, signedIn, (call) => {
  // Administrators reach everybody, so membership of the club is checked separately on the next
  // line.
  if (!reaches(call, call.body.userId)) throw new Refusal(403, 'EFORBIDDEN');
  const userId = memberId(call.body.userId, call.club.id);
  const injury = { id: nextId(db.injuries), clubId: call.club.id, userId, injuryImage: [], ...injuryIn(call) };
  db.injuries.push(injury);
  return injuryRow(injury);
});

get(`${base}/:injury`, signedIn, (call) => injuryRow(injuryOf(call)));

patch(`${base}/:injury`, signedIn, (call) => injuryRow(Object.assign(injuryOf(call), injuryIn(call))));

del(`${base}/:injury`, signedIn, (call) => {
  const injury = injuryOf(call);
  db.injuries.splice(db.injuries.indexOf(injury), 1);
  // The survivors are collected before splice empties the array, which is then refilled in place.
  db.treatments.splice(0, Infinity, ...db.treatments.filter(({ injuryId }) => injuryId !== injury.id));
  for (const { fileId } of injury.injuryImage) dropFile(storeKey(fileId));
  return { success: true };
});
