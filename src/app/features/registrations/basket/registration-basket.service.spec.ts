/*
 * Checks that a choice survives when the same groups are offered to the basket a second time.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { InscriptionRecord, OptionalGroup } from '@core/records';
import { offeredGroups } from './basket-rules';
import { RegistrationBasket } from './registration-basket.service';

it('keeps the options of each week of a camp, although all weeks have a group of the same title', () => {
  TestBed.configureTestingModule({
    providers: [
      RegistrationBasket,
      provideRouter([]),
      provideTranslateService(),
      { provide: ActivatedRoute, useValue: { fragment: of('{"step":2}') } },
      { provide: ApiInscriptionsService, useValue: {} },
    ],
  });
  const basket = TestBed.inject(RegistrationBasket);
  const [bus1, bus2] = ['8', '9'].map((id) => ({ id, title: 'Autobús' }));
  const weekWith = (id: string, option: typeof bus1) => {
    const group = { id: `g${id}`, title: 'Extras', childInscriptionsOptional: [option] };
    return { id, title: `Semana ${id}`, childInscriptionsGroups: [group as OptionalGroup] };
  };
  // The keys become 1/g1 and 2/g2, the only thing by which the basket tells the two groups apart.
  const groups = offeredGroups([weekWith('1', bus1), weekWith('2', bus2)], [bus1, bus2] as InscriptionRecord[]);
  basket.offer(groups);
  // Position 1 is the second week's group.
  basket.addOption(1, bus2);
  // The family comes back to the options.
  basket.offer(groups);
  // A match by title would find the first week's empty group both times and lose bus2. The step 2
  // in the fragment matters too, as groups() is empty at step 1.
  expect(basket.groups().map(({ inscriptions }) => inscriptions)).toEqual([[], [bus2]]);
});
