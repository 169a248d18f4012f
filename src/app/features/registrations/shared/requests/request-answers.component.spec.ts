/*
 * Mounts the correction form of a request against a stubbed API and drives it through the DOM, as
 * a user would. show() loads the form, types a new first phone, empties the second and returns the
 * handles. The tests then submit, and check what is sent, what reaches the held request and when
 * the saved output fires.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of, Subject, throwError } from 'rxjs';
import { ApiCountriesService } from '@communications/api-countries.service';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { RequestAnswersComponent } from './request-answers.component';

const text = { type: 'string' };
const schemas = {
  zaldekForm: { properties: { UserClub: { properties: { phone1: text, phone2: text } } } },
  playerForm: { properties: {} },
  auxForm: { properties: { Kit: { properties: { Name: { type: 'STRING' } } } } },
};
/**
 * The schemas do not ask for school and UserPaymentInfo, so these must survive a save. They do ask
 * for phone2, so its stored value must not return once it is emptied.
 */
const request = {
  id: ['31'],
  inscriptionIds: ['5'],
  data: { UserClub: { phone1: '600', phone2: '700', school: 'CEIP' }, UserPaymentInfo: { id: 'pm_1' } },
  playerData: {},
  auxForm: { Kit: { Name: 'LEO' } },
};

async function show() {
  const api = {
    getInscriptionSchemas: () => of(schemas),
    getInscriptionData: () => of(request),
    editInscriptionRequest: vi.fn(() => of({})),
  };
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: ApiInscriptionsService, useValue: api },
      { provide: ApiCountriesService, useValue: { getCountries: () => of([]) } },
      { provide: ApiSectionsService, useValue: { getAllSections: () => of([]), getPositions: () => of([]) } },
    ],
  });
  const fixture = TestBed.createComponent(RequestAnswersComponent);
  const saved = vi.fn();
  fixture.componentInstance.saved.subscribe(saved);
  fixture.componentRef.setInput('request', request);
  // The timer lets pending promise chains, such as those of the loaders, run before stability is
  // awaited.
  const settle = async () => {
    await new Promise((resolve) => setTimeout(resolve));
    await fixture.whenStable();
  };
  await settle();
  const page: HTMLElement = fixture.nativeElement;
  // The inputs follow the order of the schema: phone1, then phone2.
  const [first, second] = page.querySelectorAll('input');
  for (const [field, value] of [
    [first, '611'],
    [second, ''],
  ] as const) {
    field.value = value;
    // Angular's value accessor listens for this event. Setting the value alone would leave the
    // control unchanged.
    field.dispatchEvent(new Event('input'));
  }
  const send = async () => {
    page.querySelector('form')!.dispatchEvent(new Event('submit'));
    await settle();
  };
  return { api, fixture, page, saved, send };
}

describe('the corrected answers of a request', () => {
  it('reach the held request once they are saved, together with only what the form does not ask for', async () => {
    const { api, page, saved, send } = await show();
    const held = { id: '31', data: {} };
    TestBed.inject(RegistrationsRequestsService).setData(held);
    // Only the first submission fails. The second falls back to the stub's successful answer.
    api.editInscriptionRequest.mockReturnValueOnce(throwError(() => new Error()));
    await send();
    expect(page.textContent).toContain('send_error');
    // A failed save must leave the held request as it was.
    expect(held.data).toEqual({});
    await send();
    // phone1 went from 600 to 611, phone2 is gone rather than back at 700, and the two unasked
    // answers are kept.
    const data = { UserClub: { phone1: '611', school: 'CEIP' }, UserPaymentInfo: { id: 'pm_1' } };
    expect(api.editInscriptionRequest).toHaveBeenLastCalledWith(['31'], ['5'], {
      ...{ zaldekForm: data, playerForm: {}, auxForm: request.auxForm },
    });
    expect(held.data).toEqual(data);
    expect(saved).toHaveBeenCalledOnce();
  });

  it('do not close the request that is opened while they are being saved', async () => {
    const { api, fixture, saved, send } = await show();
    // The subject keeps the save pending, so that the component is destroyed in the middle of it.
    const response = new Subject<object>();
    api.editInscriptionRequest.mockReturnValue(response);
    await send();
    fixture.destroy();
    response.next({});
    response.complete();
    // Without this wait the last check would run before the code that follows the response, and
    // would pass whatever that code did.
    await new Promise((resolve) => setTimeout(resolve));
    expect(api.editInscriptionRequest).toHaveBeenCalledOnce();
    expect(saved).not.toHaveBeenCalled();
  });
});
