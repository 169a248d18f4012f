/*
 * Checks the wizard's two form modules without drawing any component. The first group changes a
 * form built from a stored product and compares what informationOf reports with that product. The
 * second drives a ProductConfiguration through its switches and variations and watches validity
 * and taken values.
 */
import { ProductConfiguration } from './configuration-form';
import { informationForm, informationOf, newItem } from './information-form';

describe('the information of a product', () => {
  // One id fills each field, so an expected result shows at once which stored file it came from.
  const stored = (id: string) => ({ id, title: id, fileId: id, file: id, fileName: `${id}.pdf` });
  const product = {
    images: [stored('i')],
    additionalFiles: ['a', 'b', 'c'].map(stored),
    initialDate: '2026-09-01T12:00:00Z',
  };

  it('lists stored files only as changes', () => {
    const form = informationForm(product);
    const { files, sellingPeriod } = form.controls;
    // Each of the three files takes another path: a gets a new title and is reported as edited, b
    // gets a new file and is reported as both removed and added, c leaves the list and is reported
    // as removed. The untouched image must appear nowhere.
    files.at(0).patchValue({ title: 'Tallas' });
    files.at(1).patchValue({ id: newItem, file: 'data:new', fileName: 'new.pdf' });
    files.removeAt(2);
    sellingPeriod.setValue(false);
    const information = informationOf(form, product);
    expect(information).toMatchObject({
      productImg: [],
      productImgRemoved: [],
      productAdditional: [{ title: 'b', file: 'data:new', fileName: 'new.pdf' }],
      productAdditionalEdited: [{ id: 'a', title: 'Tallas' }],
      productAdditionalRemoved: ['b', 'c'],
    });
    // The product has an initial date, but with the selling period switched off the key must be
    // missing altogether, not just empty.
    expect(information).not.toHaveProperty('initialDate');
  });

  it('removes every stored file when the files are switched off', () => {
    const form = informationForm(product);
    form.patchValue({ additionalFiles: false, finalDate: '2026-10-01' });
    expect(informationOf(form, product).productAdditionalRemoved).toEqual(['a', 'b', 'c']);
  });
});

describe('the configuration of a product', () => {
  function withSizes() {
    const configuration = new ProductConfiguration('21');
    configuration.form.patchValue({ type: 'VAR', attributes: [{ name: 'Talla', values: 'S,M' }] });
    configuration.addSubProduct();
    // Only the first of the two variations gets a value. The second stays without one, which is
    // the single error the tests below start from.
    configuration.subProducts[0].patchValue({ attributes: ['S'] });
    return configuration;
  }

  it('validates only what its switches turn on', () => {
    const { form, subProducts } = withSizes();
    expect(form.valid).toBe(false);
    // As a simple product the form is valid although the second variation is still incomplete, so
    // errors hidden by the type must not count.
    form.patchValue({ type: 'SIM' });
    expect(form.valid).toBe(true);
    form.patchValue({ type: 'VAR' });
    subProducts[1].patchValue({ attributes: ['M'] });
    expect(form.valid).toBe(true);
    // The switch alone makes the form invalid, as the advanced prices now count and are not filled
    // in yet.
    subProducts[1].patchValue({ advancedPrice: true });
    expect(form.valid).toBe(false);
    subProducts[1].patchValue({
      advancedPrices: [{ title: 'A', description: 'B', paymentBreakdowns: [{ name: 'C' }] }],
    });
    expect(form.valid).toBe(true);
  });

  it('frees the value of a removed variation, and refuses one only while it is not listed', () => {
    const configuration = withSizes();
    // The controls are held by name, because removing the first variation below moves the second
    // to index 0.
    const [first, second] = configuration.subProducts;
    expect(configuration.optionsOf(0, second)[0]).toEqual({ value: 'S', isTaken: true });
    second.patchValue({ attributes: ['M'] });
    // M is gone from the list, so the second variation fails while the first, with S, still
    // passes. Listing M again repairs it without choosing it anew.
    configuration.form.patchValue({ attributes: [{ values: 'S,L' }] });
    expect([first.valid, second.valid]).toEqual([true, false]);
    configuration.form.patchValue({ attributes: [{ values: 'S,L,M' }] });
    expect(configuration.form.valid).toBe(true);
    configuration.form.controls.subProducts.removeAt(0);
    expect(configuration.optionsOf(0, second)[0].isTaken).toBe(false);
  });
});
