/*
 * Tests the movements table of a request and the summary of the home page with stubbed services,
 * so no request leaves the test. The state of a request lives in RegistrationsRequestsService: the
 * tests write it there before they create the table, and read from there the purchase that the
 * table has stored. The dialog is a mock that closes with a created movement, which lets a click
 * run through to its result without a real form.
 */
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { MatDialog } from '@angular/material/dialog';
import { ActivatedRoute, provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiPaymentService } from '@communications/api-payment.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { RecordChanges } from '@core/requests/record-changes';
import { AuthService } from '@core/services/auth.service';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { dialogThatClosesWith } from '@shared/dialogs/testing/open-dialog-ref';
import { AccountingService } from './accounting.service';
import GeneralRevisionComponent from './shared/general-revision.component';
import AccountingTransactionsTableInfoComponent from './movements/list/transactions-table-info.component';

const none = () => of([]);
const season = { id: '2', title: '2024/25', start: '2024-09-01T00:00:00.000Z', end: '2025-07-01T00:00:00.000Z' };

describe('the pieces that other areas embed', () => {
  // The two methods whose calls are counted are mocks. The others just answer with empty lists,
  // which also makes the season one without movements.
  const api = {
    getAllSavings: none,
    getAllCategories: none,
    getAllBalance: none,
    getTransactionsByRequest: vi.fn(none),
    payMovement: vi.fn(() => of({})),
  };
  // The purchase id `90` inside the answer is what the request must hold after the first movement
  // has been added.
  const created = { response: 'success', transaction: { id: -1, value: [{ purchaseId: '90' }] } };
  const open = vi.fn((_component: unknown, _config: { data: object }) => dialogThatClosesWith(of(created)));

  beforeEach(() => {
    // Clearing forgets the calls but keeps the implementations, so `open` still returns its dialog
    // while the counts start from zero.
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        provideHttpClient(),
        provideHttpClientTesting(),
        provideRouter([]),
        { provide: ActivatedRoute, useValue: { snapshot: { data: { isRequest: true }, queryParams: {} } } },
        { provide: ApiAccountingService, useValue: api },
        { provide: ApiClubsService, useValue: { getFilteredData: () => of({ rows: [] }) } },
        { provide: ApiPaymentService, useValue: { getPaymentConfigAsMap: () => of(new Map()) } },
        { provide: ApiSectionsService, useValue: { getAllSections: none } },
        { provide: ApiTeamsService, useValue: { getClubTeams: none } },
        {
          provide: ApiSeasonsService,
          useValue: {
            getSeasons: () => of([season]),
            getCurrentSeason: async () => season,
            getSeasonToShow: async () => season,
            getOwnSeasons: async () => [season],
          },
        },
        { provide: MatDialog, useValue: { openDialogs: [], open } },
      ],
    });
    // Comes after the configuration, because injecting creates the test module, which cannot be
    // configured any more from then on.
    vi.spyOn(TestBed.inject(AuthService), 'hasSomeRole').mockReturnValue(true);
  });

  // Renders the table for a request in the given status and returns its add button, or undefined
  // if there is none. No translations are loaded, so the key itself stands in the markup and
  // identifies the button. The fixture is not destroyed here: a second call leaves two tables
  // alive at once.
  async function addButtonOf(status: 2 | 5): Promise<HTMLElement | undefined> {
    TestBed.inject(RegistrationsRequestsService).setData({
      id: '7',
      status,
      userId: '1',
      ownerId: '2',
      purchaseId: null,
    });
    const fixture = TestBed.createComponent(AccountingTransactionsTableInfoComponent);
    await fixture.whenStable();
    const buttons = [...(fixture.nativeElement as HTMLElement).querySelectorAll('button')];
    return buttons.find(({ outerHTML }) => outerHTML.includes('add_transaction'));
  }

  it('adds movements only to an accepted request, and all to the same purchase', async () => {
    expect(await addButtonOf(2)).toBeUndefined();
    const add = await addButtonOf(5);
    // The second click must wait until the purchase of the first has been stored, or it could
    // still send null. The dialog may open well after the click, hence the long timeout, which
    // fits into the 30 seconds of the whole test.
    for (const count of [1, 2]) {
      add!.click();
      await vi.waitFor(() => expect(open).toHaveBeenCalledTimes(count), { timeout: 20_000 });
      await vi.waitFor(() => expect(TestBed.inject(RegistrationsRequestsService).getData()?.purchaseId).toBe('90'));
    }
    // The payer is the owner of the request, `2`, and not its user, `1`. The id is null because
    // the movement does not exist yet.
    const request = { id: null, userId: '1', payUserId: '2', isRequest: true, requestId: '7' };
    expect(open.mock.calls.map(([, { data }]) => data)).toEqual([
      { ...request, purchaseId: null },
      { ...request, purchaseId: '90' },
    ]);
  }, 30_000);

  it('sends an action once and reloads every open list', async () => {
    // Two tables are open from here on, and both listen to the same broadcast.
    await addButtonOf(5);
    await addButtonOf(5);
    // Drops the calls of the first loading, so that the two counted below are the reloads, one for
    // each table.
    api.getTransactionsByRequest.mockClear();
    TestBed.inject(AccountingService).broadcast('confirmTransaction', { id: '3' });
    // One call in spite of two listening tables: a payment confirmed once must not be sent twice.
    expect(api.payMovement.mock.calls).toEqual([['3']]);
    TestBed.inject(RecordChanges).announce(['movement']);
    await vi.waitFor(() => expect(api.getTransactionsByRequest).toHaveBeenCalledTimes(2));
  });

  it('links the summary to the lists, and tells the dashboard that a season has no movements', async () => {
    const hide = vi.fn();
    const fixture = TestBed.createComponent(GeneralRevisionComponent);
    fixture.componentRef.setInput('homePage', true);
    // Subscribes before the component settles, since an output does not repeat an event for a late
    // listener.
    fixture.componentInstance.empty.subscribe(hide);
    await fixture.whenStable();
    const links = [...(fixture.nativeElement as HTMLElement).querySelectorAll('a')];
    expect(links.map(({ href }) => href.split('/').at(-1))).toEqual(['all', 'positive', 'negative', 'general']);
    expect(hide).toHaveBeenCalledOnce();
  });
});
