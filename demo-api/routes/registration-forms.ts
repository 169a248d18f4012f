/*
 * Serves what a sign-up form needs: its field schemas, the conditions to accept, the answers
 * already known about an applicant, and the files sent with earlier requests. Schemas and
 * conditions can be read without signing in, but the editor's view, the known answers and the
 * files depend on who asks. Some routes therefore run a role guard inside the handler, once the
 * query or the record shows which one applies.
 */
import { anyone, applicantOr, get, post, Refusal, roles, signedIn } from '../core/api.ts';
import { findOr404, listOf, notFound } from '../core/records.ts';
import { db } from '../core/store.ts';
import { baseSchemas } from '../data/base-schemas.ts';
import { findPerson } from '../domain/people.ts';
import { conditionRecord, fileOf, knownAnswers, schemasOf } from '../domain/registration-forms.ts';
import { builders, inscriptionRecord, inscriptionsOf, productOf, staff } from '../domain/registrations.ts';

get('/inscriptions/schemas', signedIn, () => baseSchemas);

get('/clubs/:club/inscriptions/schemas', anyone, (call) => {
  const isForEditor = call.query['forAdminEdit'] === 'true';
  // People also read these schemas in the detail of their own requests.
  if (isForEditor) (call.query['validate'] === 'true' ? signedIn : roles(...builders))(call);
  const inscriptions = inscriptionsOf(call, listOf(call.query['inscriptionIds']));
  if (!isForEditor) return schemasOf(inscriptions);
  // `images` has a key only for registrations with a picture: if just 3 has one, it is `{ '3':
  // true }`.
  return {
    ...schemasOf(inscriptions),
    inscriptions: inscriptions.map(inscriptionRecord),
    images: Object.fromEntries(inscriptions.filter((entry) => entry.inscriptionImage).map(({ id }) => [id, true])),
    prices: inscriptions.flatMap(({ inscriptionPrice }) => inscriptionPrice),
  };
});

/** The gender is asked for when an option is only for one. */
get('/clubs/:club/inscription/:inscriptions/gender', anyone, (call) =>
  inscriptionsOf(call, listOf(call.params['inscriptions']))
    .flatMap(({ id }) => productOf(id)?.productGroup ?? [])
    .some(({ productGroupSub }) => productGroupSub.some(({ gender }) => gender)),
);

get('/clubs/:club/inscriptions/checkform/:condition', anyone, ({ club, params, query }) => {
  // Narrowed to the club first, so a condition of another club is a 404.
  const own = db.conditions.filter(({ clubId }) => clubId === club.id);
  const condition = findOr404(own, params['condition'], 'ECHECKFORMNOTEXISTS');
  if (query['onlyData'] === 'true') return conditionRecord(condition);
  if (!condition.file) throw notFound('EFILENOTEXISTS');
  return fileOf(condition.file);
});

post('/clubs/:club/inscriptionData/user/:user', applicantOr('user', ...staff), ({ club, params, body }) => {
  // The schema arrives as JSON text inside the JSON body, so it is parsed a second time below.
  if (typeof body.schema !== 'string') throw new Refusal(400, 'EINVALIDSCHEMA');
  return knownAnswers(findPerson(params['user'])!, club.id, JSON.parse(body.schema));
});

get('/clubs/:club/inscriptionData/:file', signedIn, (call) => {
  const { club, params, me } = call;
  const file = findOr404(
    db.formFiles,
    ({ clubId, name }) => clubId === club.id && name === params['file'],
    'EFILENOTEXISTS',
  );
  // `file.userId` is null for an applicant without an account. Null is never in this list, so then
  // only the sender or a builder gets the file.
  const family: (string | null)[] = [me!.id, ...me!.supervised];
  if (!family.includes(file.userId) && file.senderId !== me!.id) roles(...builders)(call);
  return fileOf(file.content);
});
