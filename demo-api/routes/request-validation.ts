/*
 * Validates registration requests, charges what was bought with them and puts the applicants in a
 * team. Validation takes requests of status 2, while team assignment takes those of status 4 and
 * moves them to 5. The shop route first checks purchases and transactions, then lets
 * `validateRequests` settle applicant and payer, and after that stores purchases, adds movements
 * and charges cards. Keep that order, because a check that came later could refuse a call that had
 * already created people.
 */
import type {
  ChargeError,
  PurchaseTransaction,
  TeamAssignmentBody,
  ValidationShopBody,
} from '../../src/app/core/records/request-validation.ts';
import { put, Refusal, roles } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404 } from '../core/records.ts';
import { db } from '../core/store.ts';
import { blankMovement } from '../data/movements.ts';
import type { Movement } from '../data/movements.ts';
import { ofClub } from '../domain/accounting.ts';
import { chargeCard } from '../domain/cards.ts';
import { joinTeam } from '../domain/memberships.ts';
import { addMovements, checked, daysOf, setStatus } from '../domain/movements.ts';
import { peopleOf } from '../domain/people.ts';
import { checkPurchase, storePurchase } from '../domain/purchases.ts';
import { productOf, staff } from '../domain/registrations.ts';
import { validateRequests } from '../domain/request-validation.ts';
import { requestsInPath } from '../domain/requests.ts';
import { placementOf } from '../domain/teams.ts';

const office = roles(...staff);
/**
 * One path can name several requests, so the handlers below work on a list.
 */
const requestPath = 'inscription/:inscriptions/request/:requests';

/**
 * Here the body itself is the form data, whereas the shop route finds it under `inscriptionData`.
 */
function validate(call: Call) {
  return { user: { id: validateRequests(call, requestsInPath(call, 2), call.body).applicant.id } };
}
put(`/clubs/:club/${requestPath}/user`, office, validate);
put(`/clubs/:club/${requestPath}/user/multi`, office, validate);

/**
 * Charges one movement to the payer's stored card. It returns a list so that `flatMap` can gather
 * the failures: a paid movement adds nothing, a refused one adds one entry.
 */
function charge(movement: Movement): ChargeError[] {
  const { clubId, payUserId, concept, value, date } = movement;
  const card = db.storedCards.find((entry) => entry.clubId === clubId && entry.userId === payUserId);
  // The card's answer is kept on the movement in both cases, so a refusal can be seen there later.
  const stripe = (movement.stripe = chargeCard(card?.cardId ?? ''));
  if (stripe.error) return [{ transaction: { concept, value, date }, error: { code: stripe.errorType! } }];
  setStatus(movement, 'PAID');
  return [];
}

/** A card that is refused does not undo the validation: its movement stays pending, and is named in `errors`. */
put(`/clubs/:club/shop/${requestPath}/user`, office, (call) => {
  const { inscriptionData, purchaseData, purchaseContent } = call.body as Partial<ValidationShopBody>;
  const requests = requestsInPath(call, 2);
  // Pairs the requests with the purchases of their products and drops those without one. The test
  // of `productId` keeps an inscription without a product from matching an entry that names none.
  const bought = requests.flatMap((request) => {
    const productId = productOf(request.inscriptionId)?.id;
    const purchase = purchaseContent?.purchases.find((entry) => productId && entry.productId === productId);
    return purchase ? [{ request, purchase }] : [];
  });
  const transactions: PurchaseTransaction[] = purchaseData?.transactions ?? [];
  for (const { request, purchase } of bought) checkPurchase(request, purchase, true);
  for (const { recurrence, ...draft } of transactions) {
    // The movement is built just to be checked and is then dropped; the real ones are made after
    // the validation. If the second of two transactions has a value of 1.5, the first has not been
    // stored either.
    checked(blankMovement('', call.club.id, draft));
    if (recurrence) daysOf(recurrence);
  }

  const { applicant, payerId } = validateRequests(call, requests, inscriptionData);
  for (const { request, purchase } of bought) storePurchase(request, purchase);
  const errors = transactions.flatMap(({ recurrence, taxName, taxValue, ...draft }) => {
    const taxes = ofClub(db.taxes, call.club.id);
    // Name and rate must both match: IVA with 21, or with the text "21", finds the tax of 21
    // percent. Without a match the movement gets no tax.
    const taxId = taxes.find(({ title, percent }) => title === taxName && percent === Number(taxValue))?.id ?? null;
    const people = { userId: applicant.id, payUserId: payerId };
    // `people` comes after the draft, so a holder or payer sent by the client is overridden.
    const created = addMovements(call.club, { ...draft, ...people, taxId }, recurrence);
    // Card movements are charged at once, except those of a recurrence, which stay uncharged here.
    return draft.paymentMethod === 'STR' && !recurrence ? created.flatMap(charge) : [];
  });
  return { user: { id: applicant.id }, errors };
});

/** Who is in the team already has got what they asked for, so only the role is refused. */
function assignTeam(call: Call, { teamId, playerForm, number }: Partial<TeamAssignmentBody>) {
  // An order may mix requests for a team with others, which are accepted already.
  const requests = requestsInPath(call, 4, 5).filter(({ status }) => status === 4);
  // Happens when all the requests in the path have status 5 already.
  if (!requests.length) throw new Refusal(409, 'EREQUESTCLOSED');
  const team = findOr404(
    db.teams,
    (team) => team.id === String(teamId) && placementOf(team, call.club.id),
    'ETEAMNOTEXISTS',
  );
  const person = findOr404(peopleOf(call.club.id), requests[0].userId ?? undefined, 'EUSERNOTEXISTS');
  const isInTeam = db.squads[team.id]?.players.includes(person.id);
  // Comes before the refusal below, so the requests of someone already in the team are closed
  // although the answer is 409. After it, they would stay at status 4.
  for (const request of requests) Object.assign(request, { status: 5, playerData: playerForm ?? request.playerData });
  if (isInTeam) throw new Refusal(409, 'EROLENOTCREATED', { code: 'EROLENOTCREATED' });
  joinTeam(person, 'players', team);
  const {
    position = null,
    sportsName = null,
    numberSeasons = 0,
  } = (playerForm?.['Player'] ?? {}) as Record<string, never>;
  // Needs `joinTeam` to have run, as that provides the entry for this team.
  Object.assign(person.playerIn[team.id], {
    position,
    sportsName,
    numberSeasons: Number(numberSeasons),
    number: number ?? null,
  });
  return { success: true };
}
put(`/clubs/:club/${requestPath}/team`, office, (call) => assignTeam(call, call.body));
// This path sends no player form, so the request keeps its `playerData` and the player gets no
// number.
put(`/clubs/:club/${requestPath}`, office, (call) => assignTeam(call, { teamId: call.body.player?.teamId }));
