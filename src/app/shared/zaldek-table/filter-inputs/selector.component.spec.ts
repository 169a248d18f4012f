/*
 * Plays the table around a real select: each choice is handed back as the value, then the filter
 * is taken away from outside. The next choice, made while a search hides the former one, must not
 * bring that one back.
 */
import { TestbedHarnessEnvironment } from '@angular/cdk/testing/testbed';
import { TestBed } from '@angular/core/testing';
import { MatSelectHarness } from '@angular/material/select/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { InputSelectorComponent } from './selector.component';

const people = ['Ana', 'Eva', 'Iris'].map((name) => ({ nameValue: name, searchValue: name }));

it('chooses only the option that was searched for after the former ones were taken away', async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(InputSelectorComponent);
  const setInput = (name: string, value: unknown) => fixture.componentRef.setInput(name, value);
  const reported: string[][] = [];
  fixture.componentInstance.onChange.subscribe((chosen) => {
    reported.push(chosen.map(({ nameValue }) => nameValue));
    setInput('value', chosen);
  });
  setInput('data', people);
  const select = await TestbedHarnessEnvironment.loader(fixture).getHarness(MatSelectHarness);
  await select.open();
  await select.clickOptions({ text: 'Ana' });

  // The control has to be emptied before the search starts, so the test waits until the
  // component's effect has run.
  setInput('value', null);
  await fixture.whenStable();
  // The panel lies in an overlay, so its search box is found through the document.
  const search = document.querySelector<HTMLInputElement>('.mat-select-search-inner input')!;
  search.value = 'eva';
  search.dispatchEvent(new Event('input', { bubbles: true }));
  await select.clickOptions({ text: 'Eva' });
  expect(reported).toEqual([['Ana'], ['Eva']]);
});
