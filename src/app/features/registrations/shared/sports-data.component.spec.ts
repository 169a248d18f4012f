import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { ApiCountriesService } from '@communications/api-countries.service';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { AppService } from '@core/services/app.service';
import { SportsDataComponent } from './sports-data.component';

const text = { type: 'string' };
const zaldekForm = { properties: { UserClub: { properties: { phone1: text } } } };
const playerForm = { properties: { Player: { properties: { position: text, sportsName: text } } } };

async function show(properties: object) {
  const schemas = { zaldekForm, playerForm: { properties }, auxForm: { properties: {} } };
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
  const bus = TestBed.inject(AppService);
  const events = vi.spyOn(bus, 'broadcast');
  const fixture = TestBed.createComponent(SportsDataComponent);
  const playerData = { Player: { position: '18', sportsName: 'Leo' } };
  fixture.componentRef.setInput('request', { id: ['31'], inscriptionIds: ['5'], playerData });
  const settle = async () => {
    await new Promise((resolve) => setTimeout(resolve));
    await fixture.whenStable();
  };
  await settle();
  return { bus, events, page: fixture.nativeElement as HTMLElement, settle };
}

it("gives the team dialog the sports data, without a position that the team's sport lacks", async () => {
  const { bus, events, page, settle } = await show(playerForm.properties);
  expect(page.querySelector('#phone1, button')).toBeNull();
  bus.broadcast('teamChanged', [{ sportId: '22' }]);
  bus.broadcast('getPlayerData', {});
  await settle();
  expect(events).toHaveBeenLastCalledWith('receivedPlayerData', { Player: { sportsName: 'Leo' } });
});

it('tells the team dialog when it has nothing to ask', async () => {
  const { events } = await show({});
  expect(events).toHaveBeenCalledWith('dontShowInscription', {});
});
