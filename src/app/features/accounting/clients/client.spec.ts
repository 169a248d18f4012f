import { bodyOf } from './client';
import type { ClientProvider } from './client';

it.each([
  { phone: '600 111 222', sent: { phone1: '600111222' } },
  { phone: '', sent: { phone1: null } },
  // The platform refuses a number of eight digits, which older clients have.
  { phone: '96000123', sent: undefined },
])('sends the telephone "$phone" of a client as $sent', ({ phone, sent }) => {
  const values = { firstName: 'Horno', email: '', cif: '', phone1: phone };
  expect(bodyOf(values, { userCif: [] } as unknown as ClientProvider).userClub).toEqual(sent);
});
