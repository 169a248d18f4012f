import type { UserDetailsRow } from '@core/records';
import { environment } from '@environments/environment';
import { advancedColumns } from './advanced-columns';
import { advancedRow, namesOf } from './advanced-row';

const named = (id: string, name: string) => namesOf([{ id, name }]);
const places = {
  countries: namesOf([
    { id: '724', name: 'España' },
    { id: '620', name: 'Portugal' },
  ]),
  regions: [named('1', 'Álava'), named('1', 'Algarve')],
  cities: [named('5', 'Laguardia'), named('5', 'Faro')],
};
const rowOf = (user: Partial<UserDetailsRow>) =>
  advancedRow({ email: 'a@b.es', birthdate: '1990-01-01', ...user } as UserDetailsRow, places, '2026-03-05');
const columns = advancedColumns({ roles: [], people: [], teams: [], coach: [], player: [], seasons: [] }, (key) => key);

it('names the places of Spain and of other countries from their own lists', () => {
  const place = { regionId: '1', townId: '5' };
  const row = rowOf({
    userAddress: [
      { address: 'Mayor 1', countryId: '724', postalCodeId: '01300', ...place },
      { countryId: '620', ...place },
    ],
  });
  const { customExportFunction, customFilterFunction } = columns['addresses'];
  expect(customExportFunction!(row)).toBe('Mayor 1;España; Álava; Laguardia; 01300\nPortugal; Algarve; Faro');
  expect(['Algarve, Faro', 'faro'].map((text) => customFilterFunction!(row, text))).toEqual([1, 0]);
});

it.each([
  [{ email: environment.placeholderEmail, lockedStatus: 2 }, 'NOMAIL'],
  [{ tokenActive: 1 }, 'PENDING'],
  [{ password: true, birthdate: '2010-03-06' }, 'TUTORPENDING'],
  [{ password: true, birthdate: null }, 'TUTORPENDING'],
  [{ password: true, birthdate: '2010-03-05' }, 'SENDKEY'],
  [{ registrationStatus: 3, lockedStatus: 4 }, 'BLOCKEDBYTUTOR'],
  [{ registrationStatus: 3, lockedStatus: 2, dataProtection: 0 }, 'DATAPROTECTION'],
])('the state filter finds %o under the state of its chip, %s', (user, code) => {
  const row = rowOf({ registrationStatus: 2, lockedStatus: 1, ...user });
  const { filterType, customFilterFunction } = columns['state'];
  const options = filterType!.options!.map(({ searchValue }) => searchValue);
  expect(options.filter((option) => customFilterFunction!(row, [option]))).toEqual([code]);
});
