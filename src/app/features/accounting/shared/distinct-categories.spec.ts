/*
 * Runs `distinctCategories` on a small tree in which three top-level categories share one name and
 * two children under different parents share another, then compares all resulting names in order.
 */
import type { AccountingCategory } from '@core/records';
import { distinctCategories } from './distinct-categories';

it('tells categories of one name apart by their parents or descriptions', () => {
  const category = (name: string, description: string | null, ...children: AccountingCategory[]) =>
    ({ name, description, children }) as AccountingCategory;
  const tree = [
    category('Cuotas', 'De los socios', category('Varios', null), category('Mensualidades', null)),
    category('Instalaciones', 'Pistas y gimnasio', category('Varios', 'Llaves')),
    category('Cuotas', 'A la federación'),
    category('Cuotas', null),
  ];
  // Flattens each parent before its children, the order in which the expected names are listed.
  const names = distinctCategories(tree).flatMap(({ name, children }) => [name, ...children!.map((one) => one.name)]);
  // The last "Cuotas" stays bare although its name is shared, because it has no description to
  // add.
  expect(names).toEqual([
    ...['Cuotas (De los socios)', 'Varios (Cuotas)', 'Mensualidades'],
    ...['Instalaciones', 'Varios (Instalaciones)', 'Cuotas (A la federación)', 'Cuotas'],
  ]);
});
