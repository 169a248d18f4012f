/*
 * Renders the sports data component against stubbed services and checks what it tells the team
 * dialog: the answers it hands over, and the notice that it has no fields. Both tests share one
 * setup and differ in the player schema they pass in.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { ApiCountriesService } from '@communications/api-countries.service';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { SportsDataComponent } from './sports-data.component';

const text = { type: 'string' };
/**
 * Offers a phone field so that the first test can prove it is left out of the team dialog.
 */
const zaldekForm = { properties: { UserClub: { properties: { phone1: text } } } };
const playerForm = { properties: { Player: { properties: { position: text, sportsName: text } } } };

async function show(properties: object) {
  const schemas = { zaldekForm, playerForm: { properties }, auxForm: { properties: {} } };
  // The stub returns one position whose id is that of the sport asked for, so sport "22" offers
  // "22" and not the stored "18".
  const sections = {
    getAllSections: () => of([{ sportId: '18' }]),
    getPositions: (ids: string[]) => of([{ id: ids[0] }]),
  };
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: ApiInscriptionsService, useValue: { getInscriptionSchemas: () => of(schemas) } },
      { provide: ApiCountriesService, useValue: { getCountries: () => of([]) } },
      { provide: ApiSectionsService, useValue: sections },
    ],
  });
  const fixture = TestBed.createComponent(SportsDataComponent);
  const { answered, empty } = fixture.componentInstance;
  // The spies are attached before the first rendering, so an early `empty` event is not missed.
  const [answers, isEmpty] = [vi.fn(), vi.fn()];
  answered.subscribe(answers);
  empty.subscribe(isEmpty);
  const playerData = { Player: { position: '18', sportsName: 'Leo' } };
  fixture.componentRef.setInput('request', { id: ['31'], inscriptionIds: ['5'], playerData });
  // The timer lets pending promise callbacks run before the fixture is awaited; the resources load
  // in several such steps.
  const settle = async () => {
    await new Promise((resolve) => setTimeout(resolve));
    await fixture.whenStable();
  };
  await settle();
  return { answers, fixture, isEmpty, page: fixture.nativeElement as HTMLElement, settle };
}

it("gives the team dialog the sports data, without a position that the team's sport lacks", async () => {
  const { answers, fixture, page, settle } = await show(playerForm.properties);
  expect(page.querySelector('#phone1, button')).toBeNull();
  fixture.componentRef.setInput('sportId', '22');
  // Asked while the positions of sport "22" are still to load, so the answer has to wait for them.
  // By then "18" is not on offer and is missing from the result.
  fixture.componentInstance.ask();
  await settle();
  expect(answers).toHaveBeenLastCalledWith({ Player: { sportsName: 'Leo' } });
});

it('tells the team dialog when it has nothing to ask', async () => {
  // An empty player schema leaves the form without sections, which must be told once, not on each
  // rendering.
  const { isEmpty } = await show({});
  expect(isEmpty).toHaveBeenCalledOnce();
});
