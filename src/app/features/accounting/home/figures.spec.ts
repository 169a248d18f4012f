import { figuresOf } from './figures';

it('takes the expenses from the income, also where the sums arrive as texts', () => {
  const rows = [
    { category_name: 'Cuotas', revenue: 9000, cost: 0 },
    { category_name: 'Bar', revenue: '500', cost: '1200' },
    { category_name: null, revenue: 0, cost: 300 },
  ];
  expect(figuresOf(rows as Parameters<typeof figuresOf>[0])).toMatchObject({
    revenues: [{ name: 'Cuotas' }, { name: 'Bar' }],
    costs: [{ name: 'Bar' }, { name: 'module.accounting.other' }],
    totalRevenues: 9500,
    totalCosts: 1500,
    totalBalance: 8000,
  });
});
