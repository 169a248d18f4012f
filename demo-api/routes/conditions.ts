/*
 * Lists, creates, edits and deletes the conditions of a club for the roles in `builders`. Handlers
 * look a condition up among those of the club in the call, so an id of another club counts as not
 * found. Creating and editing share `changed`, which checks the body and returns a new object, so
 * a refused body leaves the stored data as it was.
 */
import { del, get, patch, post, Refusal, roles } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, nextId } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { Condition } from '../data/registration-forms.ts';
import { conditionRecord } from '../domain/registration-forms.ts';
import { builders } from '../domain/registrations.ts';

const mayBuild = roles(...builders);
const ofClub = ({ club }: Call) => db.conditions.filter(({ clubId }) => clubId === club.id);
const named = (call: Call) => findOr404(ofClub(call), call.params['condition'], 'ECHECKFORMNOTEXISTS');

/** Without a `file` key the document stays. An empty one removes it, and the link too unless `title` is sent. */
function changed(condition: Condition, { body }: Call): Condition {
  // The defaults replace `undefined` alone. A `description` of null therefore stays null and is
  // refused by the next check.
  const { description = condition.description, visibility = condition.visibility, file, filename } = body;
  if (typeof description !== 'string' || !description) throw new Refusal(400, 'EINVALIDCHECKFORM');
  // A file has to be a base64 data URL of a JPEG, a PNG or a PDF. A falsy value skips the test
  // because it stands for removal.
  if (file && !/^data:(image\/(jpeg|png)|application\/pdf);base64,/.test(file)) throw new Refusal(400, 'EINVALIDFILE');
  const document = file === undefined ? condition : { file: file || null, title: filename ?? '' };
  return {
    ...condition,
    description,
    visibility: !!visibility,
    file: document.file,
    title: body.title ?? document.title,
  };
}

get('/clubs/:club/inscriptions/checkforms', mayBuild, (call) => ofClub(call).map(conditionRecord));

post('/clubs/:club/inscriptions/checkform', mayBuild, (call) => {
  const blank = { id: nextId(db.conditions), clubId: call.club.id, description: '', title: '', file: null };
  const condition = changed({ ...blank, visibility: true }, call);
  db.conditions.push(condition);
  return conditionRecord(condition);
});

patch('/clubs/:club/inscriptions/checkform/:condition', mayBuild, (call) => {
  const condition = named(call);
  // `Object.assign` writes into the stored object, so the array keeps the same entry at the same
  // place.
  return conditionRecord(Object.assign(condition, changed(condition, call)));
});

del('/clubs/:club/inscriptions/checkform/:condition', mayBuild, (call) => {
  const condition = named(call);
  if (conditionRecord(condition).inUse) throw new Refusal(409, 'ECHECKFORMINUSE');
  // Puts a new array in `db.conditions`, so code has to read it from `db` each time, as `ofClub`
  // does, and not hold on to the old one.
  db.conditions = db.conditions.filter((other) => other !== condition);
  return {};
});
