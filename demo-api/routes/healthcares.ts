/*
 * Keeps the healthcare entries of clubs: signed-in users read them, while the roles in `staff`
 * change them. The position in `db.healthcares` is the order in which they are listed, so
 * reordering rearranges that shared array. Lookups go through `entriesOf`, which keeps a call to
 * the entries of its own club.
 */
import { del, get, patch, post, put, Refusal, roles, signedIn } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, nextId } from '../core/records.ts';
import { db } from '../core/store.ts';
import { lookupModel } from '../core/tables.ts';

const staff = roles('ADM', 'COO', 'COA');

const entriesOf = ({ club }: Call) => db.healthcares.filter(({ clubId }) => clubId === club.id);
const entryOf = (call: Call) => findOr404(entriesOf(call), call.params['entry'], 'EHEALTHCARENOTEXISTS');

function textsIn({ body }: Call) {
  // A title of spaces alone is refused, but an accepted title is stored with its spaces.
  if (!String(body.title ?? '').trim()) throw new Refusal(400, 'EINVALIDHEALTHCARE');
  return { title: String(body.title), description: String(body.description ?? '') };
}

lookupModel('Healthcare', { right: signedIn, rows: entriesOf });

get('/clubs/:club/healthcare', signedIn, entriesOf);

post('/clubs/:club/healthcare', staff, (call) => {
  const entry = { id: nextId(db.healthcares), clubId: call.club.id, ...textsIn(call) };
  db.healthcares.push(entry);
  return entry;
});

patch('/clubs/:club/healthcare/:entry', staff, (call) => Object.assign(entryOf(call), textsIn(call)));

put('/clubs/:club/healthcareorder', staff, (call) => {
  // Takes a single id or a list. An unknown id stops the call before the array is touched.
  const ordered = [call.body.categories ?? []]
    .flat()
    .map((id) => findOr404(entriesOf(call), id, 'EHEALTHCARENOTEXISTS'));
  // The set keeps the first place of each entry, so the named ones move to the front and the rest
  // follow in their old order. Entries 1, 2, 3, 4 with "3, 1" sent become 3, 1, 2, 4.
  db.healthcares.splice(0, Infinity, ...new Set([...ordered, ...db.healthcares]));
  return { success: true };
});

del('/clubs/:club/healthcare/:entry', staff, (call) => {
  const entry = entryOf(call);
  db.healthcares.splice(db.healthcares.indexOf(entry), 1);
  // Injuries and treatments outlive the entry, so their reference is cleared to keep it from
  // pointing at a deleted id.
  for (const record of [...db.injuries, ...db.treatments])
    if (record.healthcareId === entry.id) record.healthcareId = null;
  return { success: true };
});
