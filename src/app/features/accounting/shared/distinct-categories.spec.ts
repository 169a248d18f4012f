import type { AccountingCategory } from '@core/records';
import { distinctCategories } from './distinct-categories';

it('tells children of one name apart by their parents', () => {
  const category = (name: string, ...children: AccountingCategory[]) => ({ name, children }) as AccountingCategory;
  const tree = [
    category('Cuotas', category('Varios'), category('Mensualidades')),
    category('Instalaciones', category('Varios')),
  ];
  const names = distinctCategories(tree).flatMap(({ name, children }) => [name, ...children!.map((one) => one.name)]);
  expect(names).toEqual(['Cuotas', 'Varios (Cuotas)', 'Mensualidades', 'Instalaciones', 'Varios (Instalaciones)']);
});
