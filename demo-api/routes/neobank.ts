/*
 * Plays the bank's side of linking an account: the list of banks, the login dialogue and the
 * logos. No step is remembered between calls, so the fields in each body decide which answer comes
 * next. The services 'instant' and 'closed' finish at once, while the others go on to choose an
 * account and a product.
 */
import { anyone, FileAnswer, get, post, Refusal } from '../core/api.ts';
import { demoIban } from '../data/accounting.ts';
import { apiAddress } from '../settings.ts';

// Stands in for the neobank service, which the device calls directly. Any credentials will do, and nothing is kept.

const bank = (service: string, fullname: string, pass3 = '0') => ({
  ...{ service, fullname, image: apiAddress(`/assets/banks/${service}`) },
  ...{ user: 'Usuario', pass: 'Clave de acceso', pass2: '0', pass3 },
});

const banks = [
  bank('instant', 'Banco Inmediato'),
  bank('coast', 'Caja del Litoral'),
  bank('closed', 'Banco Cerrado'),
  bank('safe', 'Banca Segura', 'Firma electrónica'),
];

const accounts = [
  { account_id: 1, description: 'Cuenta de empresa' },
  { account_id: 2, description: 'Cuenta bloqueada' },
];

post('/api/2/neobank/banksListNOPSD2', anyone, () => ({ data: banks }));

post('/api/2/neobank/sendCredentials', anyone, ({ body }) => {
  const { user, pass, pass3, service, accountId, product, authorizationId } = body;
  // The bank 'safe' also asks for a third credential, as its entry in the list announces.
  if (!user || !pass || (service === 'safe' && !pass3)) {
    throw new Refusal(400, 'EINVALIDBODY', { error: { message: 'Faltan datos de acceso.' } });
  }
  if (service === 'instant') return { data: { error: 0 } };
  if (service === 'closed') return { data: { error: { code: 3 }, message: 'El banco no reconoce este usuario.' } };
  if (accountId === '-1') return { data: { error: { code: 50 }, additional_info: accounts } };

  // From here on, the service sends `error` when it accepts a request and leaves it out when it refuses one.
  if (accountId !== '1') return { data: { message: 'Esta cuenta no admite cobros.' } };
  // Derived from the service, so the last step can compare it without having stored it: 'coast'
  // gives 'AUT-COAST-141'.
  const granted = `AUT-${service.toUpperCase()}-141`;
  const products = [{ iban: demoIban('141'), product: 'Cuenta corriente' }];
  if (!product) return { error: false, data: { authorizationId: granted, accounts: products } };
  return authorizationId === granted ? { error: false, data: {} } : { data: { message: 'Autorización desconocida.' } };
});

get('/assets/banks/:service', anyone, ({ params }) => {
  // Each bank gets a colour by its place in the list: 'coast', at index 1, has hue 270. An unknown
  // service has index -1 and still gets a picture, with hue 130.
  const hue = 200 + 70 * banks.findIndex(({ service }) => service === params['service']);
  return new FileAnswer(
    'image/svg+xml',
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 36 36"><path d="M0 0h36v36H0z" fill="hsl(${hue} 55% 35%)"/><path d="M18 8l10 6H8zM10 16h3v8h-3zm6.5 0h3v8h-3zM23 16h3v8h-3zM8 25h20v2H8z" fill="#fff"/></svg>`,
  );
});
