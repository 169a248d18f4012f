/*
 * Shows and saves how a club accepts payments. Secrets leave the server only as seals that seal
 * hands out, and newSecret turns a returned seal back into its secret on saving. configRoute
 * declares the save routes of the separate methods, which differ in the changes they compute for
 * the savings accounts and for the method. The remaining routes give demo answers for the card
 * processor.
 */
import { randomUUID } from 'node:crypto';
import { readFileSync } from 'node:fs';
import type { SavingDocumentState } from '../../src/app/core/records/accounting.ts';
import { anyone, FileAnswer, get, post, Refusal } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404 } from '../core/records.ts';
import { perWorld } from '../core/store.ts';
import type { PaymentMethod, Saving } from '../data/accounting.ts';
import { findSaving, holdsRole, paymentMethodsOf, treasurers } from '../domain/accounting.ts';
import { pdf } from '../pictures/pdf.ts';

const base = '/clubs/:club/payment';

/** The stored secrets by what administrators get in their place. Sent back, it stands for the secret that it hides. */
const sealed = perWorld(() => new Map<unknown, string>());

/**
 * An empty secret is returned as it is. A secret sealed before keeps its seal, so repeated reads
 * do not fill the map and a form loaded earlier can still be saved.
 */
function seal(secret: string | null | undefined) {
  if (!secret) return secret;
  const known = [...sealed()].find(([, hidden]) => hidden === secret)?.[0] ?? `sealed:${randomUUID()}`;
  sealed().set(known, secret);
  return known;
}

const methodOf = (clubId: string, code: string) =>
  findOr404(paymentMethodsOf(clubId), (method) => method.code === code, 'EPAYMENTMETHODNOTEXISTS');

/**
 * Three cases: a known seal gives the secret behind it, other non-empty text becomes the new
 * secret, and an empty value keeps the stored one. Saving a form without touching the secret
 * therefore changes nothing.
 */
const newSecret = (sent: unknown, stored: string | null | undefined) =>
  sealed().get(sent) ?? (sent ? String(sent) : stored);

// The destructuring takes the keys out of open, so a caller without the ADM role gets neither them
// nor merchantCode. A new secret field must be named here too, or it would be sent to everyone.
get(`${base}/config`, anyone, (call) =>
  paymentMethodsOf(call.club.id).map(({ clubId: _club, stripeSecretKey, merchantKey, merchantCode, ...open }) => {
    if (!holdsRole(call, 'ADM')) return open;
    const secrets = { stripeSecretKey: seal(stripeSecretKey), merchantKey: seal(merchantKey) };
    return { ...open, merchantCode, ...secrets };
  }),
);

get(`${base}/config/stripe/public`, anyone, ({ club }) => btoa(methodOf(club.id, 'STR').publicKey ?? ''));

get(`${base}/config/stripe/accounts`, treasurers, ({ club }) => {
  const { publicKey, stripeSecretKey } = methodOf(club.id, 'STR');
  if (!publicKey || !stripeSecretKey) return { error: true, message: 'NOSTRIPE' };
  // Keys containing 'bad' in either case, such as 'pk_BAD1', produce the answer for rejected keys.
  if (/bad/i.test(publicKey + stripeSecretKey)) return { error: true, message: 'BADSTRIPE' };
  const account = (id: string, name: string | null, display_name: string) => ({
    ...{ id, business_profile: { name }, settings: { dashboard: { display_name } } },
  });
  // The second account has no business name, so a client has to fall back on the display name.
  const data = [account('acct_club', club.record.name, 'Club'), account('acct_shop', null, 'Tienda del club')];
  return { error: false, data };
});

post(`${base}/config`, treasurers, ({ club, body }) => {
  const method = methodOf(club.id, 'STR');
  method.allow = body.allowStripe === true;
  method.publicKey = body.stripePublic || null;
  // Needs the stored secret as second argument, because an empty field means no change.
  method.stripeSecretKey = newSecret(body.stripeSecret, method.stripeSecretKey);
  return {};
});

type Body = Call['body'];

/** Declares the route that saves a method. `account` and `own` return the changes of an account and of the method. */
function configRoute(
  path: string,
  code: string,
  account: (entry: Body, saving: Saving) => Partial<Saving>,
  own: (body: Body, method: PaymentMethod) => Partial<PaymentMethod> = () => ({}),
): void {
  post(`${base}/${path}/config`, treasurers, ({ club, body }) => {
    const method = methodOf(club.id, code);
    // active must be a real boolean; the text 'true' is refused.
    if (!body.name || typeof body.active !== 'boolean') throw new Refusal(400, 'EINVALIDCONFIG');
    // Changes are computed first and applied afterwards, so an unknown account or a bad file in a
    // later entry leaves the fields of earlier accounts as they were.
    const changes = ((body.savings ?? []) as Body[]).map((entry) => {
      const saving = findSaving(club.id, entry.id);
      return [saving, account(entry, saving)] as const;
    });
    for (const [saving, change] of changes) Object.assign(saving, change);
    // own is evaluated before the assignment, so it still sees the method's stored secret.
    Object.assign(method, { name: body.name, description: body.description, allow: body.active }, own(body, method));
    return {};
  });
}

/** Returns the name under which an account's document is stored. */
function storedDocument(saving: Saving, { hasFile, file }: SavingDocumentState, stored: string | null): string | null {
  if (!hasFile) return null;
  // A value that is not a data URL means that no new file was chosen, so the stored name stays.
  // This test must come before the PDF test, which would refuse such a value.
  if (!file.startsWith('data:')) return stored;
  if (!file.startsWith('data:application/pdf;base64,')) throw new Refusal(400, 'EINVALIDFILE');
  const name = `${randomUUID()}.pdf`;
  saving.files[name] = file;
  return name;
}

// Cash changes nothing on the accounts, yet their ids are still looked up.
configRoute('cash', 'CAS', () => ({}));

configRoute('transfer', 'TRA', ({ allowTransfer }) => ({ allowTransfer: !!allowTransfer }));

// A missing allowDom keeps the account's setting, whereas a missing flag in the transfer route
// switches it off.
configRoute('dom', 'DOM', ({ allowDom, bankIdentifier, file }, saving) => ({
  allowDom: allowDom ?? saving.allowDom,
  bankIdentifier,
  domDocument: storedDocument(saving, file, saving.domDocument),
}));

configRoute('globaTalent', 'GBT', ({ allowGlobaTalent, file }, saving) => ({
  allowGlobaTalent: !!allowGlobaTalent,
  globaTalentDocument: storedDocument(saving, file, saving.globaTalentDocument),
}));

// Saves the same STR method as the plain config route above, but can also change the accounts.
configRoute(
  'stripe',
  'STR',
  ({ allowStripe, stripeClientId }) => ({ allowStripe: !!allowStripe, stripeClient: stripeClientId ?? null }),
  ({ stripePublic, stripeSecret }, { stripeSecretKey }) => ({
    publicKey: stripePublic || null,
    stripeSecretKey: newSecret(stripeSecret, stripeSecretKey),
  }),
);

configRoute(
  'redsys',
  'RDS',
  ({ allowRedsys }) => ({ allowRedsys: !!allowRedsys }),
  (body, { merchantKey }) => ({
    merchantCode: body.merchantCode,
    merchantKey: newSecret(body.merchantKey, merchantKey),
    useToken: !!body.useToken,
  }),
);

// The stand-in card processor

get('/assets/card-kit.js', anyone, () => {
  // The path is resolved from this module's location, so it does not depend on the directory in
  // which the server was started.
  return new FileAnswer('text/javascript', readFileSync(new URL('../outside/card-kit.js', import.meta.url)));
});

get('/assets/receipt', anyone, () => new FileAnswer('application/pdf', pdf('Recibo', 'Pago con tarjeta aceptado.')));
