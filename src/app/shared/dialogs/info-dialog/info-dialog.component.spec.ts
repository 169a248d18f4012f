/*
 * Opens the message dialog with different data and checks its text, its buttons and that its
 * promise resolves. The open helper configures the test module, loads one translation and returns
 * the promise, the text read at opening and a button finder, so it can run once per module. The
 * last test checks sheetOf alone, without a dialog.
 */
import { TestbedHarnessEnvironment } from '@angular/cdk/testing/testbed';
import { Component, Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatButtonHarness } from '@angular/material/button/testing';
import { MatDialogHarness } from '@angular/material/dialog/testing';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { sheetOf } from '@shared/zaldek-table/spreadsheet';
import { openDialog } from '@shared/dialogs/open-dialog';
import { InfoDialogComponent } from './info-dialog.component';
import type { InfoDialogData } from './info-dialog.component';

@Component({ template: '' })
class PageComponent {}

describe('InfoDialogComponent', () => {
  async function open(data: InfoDialogData) {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const translate = TestBed.inject(TranslateService);
    // This one message gets a real text, which passes errorFormat through unchanged. Other keys
    // have no translation and appear as themselves, which the tests match.
    translate.setTranslation('es', {
      module: { shared: { dialog: { info: { 'error-format-import': '{{errorFormat}}' } } } },
    });
    translate.use('es');
    const loader = TestbedHarnessEnvironment.documentRootLoader(TestBed.createComponent(PageComponent));
    const read = openDialog(TestBed.inject(Injector), InfoDialogComponent, data);
    const text = await (await loader.getHarness(MatDialogHarness)).getText();
    // Gives null instead of throwing, so that a test can assert that a button is absent. The
    // pattern may match part of the label.
    const button = (name: string) => loader.getHarnessOrNull(MatButtonHarness.with({ text: new RegExp(name) }));
    return { read, text, button };
  }

  const failed = (firstName: string, csv?: Record<string, string>) =>
    ({ userAct: { firstName, lastName: 'Gil' }, error: 'no e-mail', csv }) as NonNullable<
      InfoDialogData['usersFailed']
    >[0];

  it('resolves when the person has read it', async () => {
    const { read, text, button } = await open({ type: 'sucess-saved-information' });
    expect(text).toContain('module.shared.dialog.info.sucess-saved-information');
    await (await button('accept'))!.click();
    await read;
  });

  it('shows what the platform marked up, and runs none of it', async () => {
    await open({ type: 'error-format-import', errorFormat: '<b>row 3</b><img src="x" onerror="x()">' });
    const message = document.querySelector('app-info-dialog p')!;
    expect(message.querySelector('b')?.textContent).toBe('row 3');
    // The b element must survive while the event handler is gone from the rendered paragraph.
    expect(message.innerHTML).not.toContain('onerror');
  });

  it('lists the failed rows of an import and offers them only when there are some', async () => {
    const some = await open({ type: 'partial-import-users', usersFailed: [failed('Ana'), failed('Luis')] });
    // No second surname is given, so the name is joined without a trailing gap: Ana Gil. The s
    // flag lets the pattern run across line breaks between the rows.
    expect(some.text).toMatch(/Ana Gil, no e-mail.*Luis Gil, no e-mail/s);
    expect(await some.button('download-excel')).not.toBeNull();
    // A module that has been used cannot be configured again, and open configures it on each call.
    TestBed.resetTestingModule();
    const none = await open({ type: 'partial-import-users', usersFailed: [] });
    expect(none.text).toContain('module.shared.dialog.info.error-import-users');
    expect(await none.button('download-excel')).toBeNull();
  });

  // The columns are the union of the records' fields: name comes from the first record and email
  // is added by the second, so Ana's row has undefined there.
  it('writes a sheet with every field that a record has, in the order met', () => {
    expect(sheetOf([{ name: 'Ana' }, { email: 'l@example.org', name: 'Luis' }])).toEqual([
      ['name', 'email'],
      ['Ana', undefined],
      ['Luis', 'l@example.org'],
    ]);
  });
});
