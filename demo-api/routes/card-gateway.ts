import { createHmac, randomBytes } from 'node:crypto';
import { anyone, FileAnswer, get, post, Refusal, selfOr } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { notFound } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { Movement } from '../data/movements.ts';
import { findMovement, setStatus } from '../domain/movements.ts';
import { findPerson } from '../domain/people.ts';

/** What the gateway is asked to do: charge a movement, or store a person's card. */
type Order = { clubId: string; concept: string } & ({ movementId: string } | { userId: string });

const key = randomBytes(32);
const signatureOf = (parameters: string) => createHmac('sha256', key).update(parameters).digest('base64');

function signed(order: Order) {
  const Ds_MerchantParameters = Buffer.from(JSON.stringify(order)).toString('base64');
  return { Ds_MerchantParameters, Ds_Signature: signatureOf(Ds_MerchantParameters) };
}

/** The platform mails opaque tokens. The demo has one readable token for each case, and README.md lists them. */
const checkoutTokens: Record<string, (movement: Movement) => boolean> = {
  good: ({ concept, paymentMethod }) => paymentMethod === 'RDS' && concept === 'Mochila',
  paid: ({ paymentMethod, paymentStatus }) => paymentMethod === 'RDS' && paymentStatus === 'PAID',
  cash: ({ paymentMethod, paymentStatus }) => paymentMethod === 'CAS' && paymentStatus !== 'PAID',
  gone: () => false,
};

get('/clubs/:club/payment/checkout', anyone, ({ club, query: { id = '' } }) => {
  if (!Object.hasOwn(checkoutTokens, id)) return { error: true, code: 'NOVALIDTOKEN' };
  const movement = db.movements.find((one) => one.clubId === club.id && checkoutTokens[id](one));
  if (!movement) return { error: true, code: 'NOVALIDMOVEMENT' };
  if (movement.paymentStatus === 'PAID') return { error: true, code: 'ALREADYPAID' };
  const { concept, value, paymentMethod: type } = movement;
  const form = type === 'RDS' && signed({ clubId: club.id, concept, movementId: movement.id });
  return { error: false, type, movement: { concept, value }, ...form };
});

/** The card's owner is named by a mailed token, or by id for somebody who may act for them. */
function ownerOf(call: Call): string {
  const { id, token } = call.query;
  if (id) selfOr('user', 'ADM', 'ACC')({ ...call, params: { user: id } });
  else if (token !== 'good') throw notFound('NOVALIDTOKEN');
  return findPerson(id ?? 'pla1')!.id;
}

get('/clubs/:club/payment/redsys/form', anyone, (call) =>
  signed({ clubId: call.club.id, concept: 'Guardar tarjeta', userId: ownerOf(call) }),
);

// The stand-in for the gateway's own page.

const escape = (value: string) => value.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);
const page = (body: string) =>
  new FileAnswer(
    'text/html',
    `<!doctype html><html lang="es"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>Pasarela de pago</title>
<style>body { font: 17px/1.6 system-ui; margin: 2rem auto; max-width: 36rem; padding: 0 1rem; overflow-wrap: anywhere }
button { font: inherit; padding: .6rem 1.4rem }</style><h1>Pasarela de pago</h1>${body}</html>`,
  );

function settle(order: Order, isPaid: boolean): void {
  if ('movementId' in order) {
    const movement = findMovement(order.clubId, order.movementId);
    if (movement.paymentStatus === 'PAID') return;
    movement.redsys = { order: movement.id, ...(!isPaid && { error: true, errorType: '0190' }) };
    setStatus(movement, isPaid ? 'PAID' : 'ERRORPAID');
  } else if (isPaid) {
    const { clubId, userId } = order;
    const cards = db.storedCards.find((held) => held.clubId === clubId && held.userId === userId);
    if (cards) cards.token = `token${userId}`;
    else db.storedCards.push({ clubId, userId, cardId: null, token: `token${userId}` });
  }
}

post('/dev/card-gateway', anyone, ({ body }) => {
  const fields = new URLSearchParams(body);
  const parameters = fields.get('Ds_MerchantParameters') ?? '';
  if (fields.get('Ds_Signature') !== signatureOf(parameters)) throw new Refusal(400, 'EINVALIDSIGNATURE');
  const order: Order = JSON.parse(Buffer.from(parameters, 'base64').toString());
  if (fields.has('decision')) {
    const isPaid = fields.get('decision') === 'pay';
    settle(order, isPaid);
    return page(`<p>${isPaid ? 'Operación autorizada.' : 'Operación denegada.'}</p>`);
  }
  const rows = [...fields].map(([name, value]) => [escape(name), escape(value)]);
  return page(
    `<h2>${escape(order.concept)}</h2><dl>${rows.map(([name, value]) => `<dt>${name}</dt><dd>${value}</dd>`).join('')}</dl>` +
      `<form method="post">${rows.map(([name, value]) => `<input type="hidden" name="${name}" value="${value}">`).join('')}` +
      '<button name="decision" value="pay">Pagar</button> <button name="decision" value="decline">Rechazar</button></form>',
  );
});
