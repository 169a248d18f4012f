export interface FieldOption {
  id: string | number | null;
  /** A catalogue key or a plain text, as is the heading above the option. */
  name: string;
  heading?: string;
}

const listOf = (names: Record<string, string>): FieldOption[] =>
  Object.entries(names).map(([id, name]) => ({ id, name }));

const sizes = ['6', '8', '10', '12', '14', 'XS', 'S', 'M', 'L', 'XL', '2XL', '3XL', '4XL'];

/** The option lists that need no request, by the `selectorData` of their fields. The id is what is stored. */
export const fixedLists: Readonly<Record<string, readonly FieldOption[]>> = {
  gender: listOf({ male: 'global.common.male', female: 'global.common.female', other: 'global.common.other' }),
  DNI: listOf({
    NIF: 'global.inscription.nif',
    NIE: 'global.inscription.nie',
    Pasaporte: 'global.inscription.passport',
    'Libro de familia': 'global.inscription.family_book',
  }),
  paymentType: listOf({
    Efectivo: 'global.inscription.cash',
    Transferencia: 'global.inscription.transfer',
    Domiciliación: 'global.inscription.direct',
  }),
  paymentTerm: listOf({
    'Pago único': 'global.inscription.single_payment',
    'Pago fraccionado': 'global.inscription.multiple_payment',
  }),
  size: [{ id: null, name: 'module.user.no_size' }, ...sizes.map((size) => ({ id: size, name: size }))],
};
