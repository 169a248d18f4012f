/*
 * Runs the searchable select inside a host form, as a page would use it. `create` sets up Spanish
 * texts and the host, and returns the harnesses together with the host's form, options and
 * collected events. The tests type a search by setting the extra control `userId_ctrl`, or through
 * the search box itself, and then look at the offered options, the form's value, the focus or the
 * errors.
 */
import { TestbedHarnessEnvironment } from '@angular/cdk/testing/testbed';
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatFormFieldHarness } from '@angular/material/form-field/testing';
import { MatSelectHarness } from '@angular/material/select/testing';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { FilteredMatSelectComponent } from './filtered-mat-select.component';
import type { SelectOption } from './filtered-mat-select.component';

/**
 * The ids are the positions as text, so "José Luis" is "0". The last name is a translation key,
 * which the list shows as "Masculino".
 */
const people = ['José Luis', 'MARÍA JOSÉ', 'Maria', 'global.common.male'].map((name, id) => ({ id: `${id}`, name }));

@Component({
  imports: [FilteredMatSelectComponent, ReactiveFormsModule],
  template: `
    <form [formGroup]="form">
      <app-filtered-mat-select
        formCName="userId"
        placeholder="User"
        [formGroup]="form"
        [optionsData]="options()"
        [nullable]="true"
        [multiple]="multiple()"
        (onclick)="chosen.push($event.value)"
      />
    </form>
  `,
})
class FormComponent {
  /**
   * The loose record type leaves room for `userId_ctrl`, which the component adds to this group.
   */
  readonly form = new FormGroup<Record<string, FormControl>>({ userId: new FormControl(null, Validators.required) });
  readonly options = signal<SelectOption[]>(people);
  readonly multiple = signal(false);
  readonly chosen: unknown[] = [];
}

describe('FilteredMatSelectComponent', () => {
  async function create(isMultiple = false) {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const translate = TestBed.inject(TranslateService);
    translate.setTranslation('es', {
      global: { button: { clear: 'Borrar' }, common: { male: 'Masculino', none: 'Ninguno' } },
    });
    translate.use('es');
    const fixture = TestBed.createComponent(FormComponent);
    // This must come before the first harness draws the host. Material refuses to change
    // `multiple` on a select that exists, and `setValue` throws if a control gets no value, as
    // `userId_ctrl` would once it is added.
    if (isMultiple) {
      fixture.componentInstance.multiple.set(true);
      fixture.componentInstance.form.setValue({ userId: [] });
    }
    const loader = TestbedHarnessEnvironment.loader(fixture);
    const select = await loader.getHarness(MatSelectHarness);
    const { form, options, chosen } = fixture.componentInstance;
    /** The first option holds the search box. */
    const offered = async () => (await Promise.all((await select.getOptions()).map((o) => o.getText()))).slice(1);
    return { select, form, options, chosen, offered, field: await loader.getHarness(MatFormFieldHarness) };
  }

  // Case and accents do not count, but a leading space does: " jose" is found within "MARÍA JOSÉ"
  // and not at the start of "José Luis". Names are searched as translated, so "MASC" finds
  // "Masculino" while "male", a part of its key, finds nothing. The "none" option stays beside the
  // matches and goes when there are none.
  it.each([
    ['jose', ['Ninguno', 'José Luis', 'MARÍA JOSÉ']],
    [' jose', ['Ninguno', 'MARÍA JOSÉ']],
    ['maría', ['Ninguno', 'MARÍA JOSÉ', 'Maria']],
    ['MASC', ['Ninguno', 'Masculino']],
    ['', ['Ninguno', 'José Luis', 'MARÍA JOSÉ', 'Maria', 'Masculino']],
    ['male', []],
  ])('searching "%s" offers %o', async (text, expected) => {
    const { select, form, offered } = await create();
    await select.open();
    form.controls['userId_ctrl'].setValue(text);
    expect(await offered()).toEqual(expected);
  });

  it('announces the search as enabled, and names the button that clears it', async () => {
    const { select } = await create();
    await select.open();
    // The panel opens in an overlay outside the fixture's element, hence the search through the
    // whole document.
    const search = document.querySelector<HTMLInputElement>('.mat-select-search-inner input')!;
    expect(search.closest('[aria-disabled=true]')).toBeNull();
    search.value = 'luis';
    search.dispatchEvent(new Event('input', { bubbles: true }));
    // The answer does not matter. Asking the harness lets the page redraw, so that the button is
    // there to be found.
    await select.isOpen();
    expect(document.querySelector('.mat-select-search-clear')).toHaveProperty('ariaLabel', 'Borrar');
  });

  it('fills the control of the host, which strips the search', async () => {
    const { select, form, options, chosen, offered } = await create();
    await select.open();
    form.controls['userId_ctrl'].setValue('luis');
    // The search text is part of the form's value, which is why a host has to strip it before
    // sending.
    expect(form.value).toEqual({ userId: null, userId_ctrl: 'luis' });
    await select.clickOptions({ text: 'José Luis' });
    expect(form.value['userId']).toBe('0');
    expect(chosen).toEqual(['0']);
    // A search left over from before would hide "Otra", which does not contain "luis". Opening the
    // select again must show the new options in full, with the search empty.
    form.controls['userId_ctrl'].setValue('luis');
    options.set([{ id: '9', name: 'Otra' }]);
    await select.open();
    expect(await offered()).toEqual(['Ninguno', 'Otra']);
    expect(form.value['userId_ctrl']).toBe('');
  });

  it('stays ready for the next name where several can be chosen', async () => {
    const { select, form } = await create(true);
    await select.open();
    form.controls['userId_ctrl'].setValue('luis');
    // The focus has to return to the search box with its text selected. "luis" has four letters,
    // so the range from 0 to 4 covers all of it.
    await select.clickOptions({ text: 'José Luis' });
    const search = document.querySelector<HTMLInputElement>('.mat-select-search-inner input')!;
    expect(document.activeElement).toBe(search);
    // What is typed now replaces the first name.
    expect([search.selectionStart, search.selectionEnd]).toEqual([0, 4]);
  });

  it('tells what is missing once the host marks its form as touched', async () => {
    const { form, field } = await create();
    expect(await field.hasErrors()).toBe(false);
    // Only the touched state changes here, neither a value nor an input, and the field must still
    // redraw.
    form.markAllAsTouched();
    // The texts given in `create` lack this key, so the key itself is shown.
    expect(await field.getTextErrors()).toEqual(['global.validator.required']);
  });
});
