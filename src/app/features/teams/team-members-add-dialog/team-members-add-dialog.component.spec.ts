/*
 * Exercises the dialog through its rendered controls, with the API services stubbed and the
 * section service real. The helper open() configures the providers, installs the spies, creates
 * the component and returns functions that pick an option or submit. The cases cover which team is
 * proposed or required, what the dialog closes with, and how a registration request is assigned,
 * including a failed attempt.
 */
import { TestbedHarnessEnvironment } from '@angular/cdk/testing/testbed';
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { MatButtonHarness } from '@angular/material/button/testing';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { MatInputHarness } from '@angular/material/input/testing';
import { MatSelectHarness } from '@angular/material/select/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { ApiCountriesService } from '@communications/api-countries.service';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { SeasonRecord, SportSectionRecord, TeamListEntry } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { SectionsService } from '@core/services/sections.service';
import { provideOpenDialog } from '@shared/dialogs/testing/open-dialog-ref';
import type { TeamMembersAddDialogData } from '../shared/open-dialogs';
import { TeamMembersAddDialogComponent } from './team-members-add-dialog.component';

const seasons = ['now', 'last', 'next'].map((id) => ({ id, title: id })) as SeasonRecord[];
/**
 * The ids tie the fixtures together: a team points to its section, and the section to its sport.
 * Team 10 is thus in Basketball with sport 18, and team 20 in Futsal with sport 22.
 */
const sections = [
  { id: '2', name: 'Futsal', sportId: '22', visibility: true },
  { id: '1', name: 'Basketball', sportId: '18', visibility: true },
  { id: '3', name: 'Hidden', visibility: false },
] as SportSectionRecord[];
const entry = (id: string, sectionId: string) =>
  ({ team: { id, sectionId, editableName: `Team ${id}` } }) as TeamListEntry;
/**
 * Team 30 belongs to the hidden section, so season "now" offers two teams, 10 and 20. Season
 * "last" has a single team and "next" has none, which gives the three situations that the
 * preselection tells apart.
 */
const teams: Record<string, TeamListEntry[]> = {
  now: [entry('30', '3'), entry('10', '1'), entry('20', '2')],
  last: [entry('11', '1')],
  next: [],
};

/**
 * Position 18 exists for sport 18 alone, as getPositions below answers with the sport's own id. A
 * team of another sport therefore cannot keep it.
 */
const request = { id: '31', inscriptionId: '5', playerData: { Player: { position: '18', sportsName: 'Leo' } } };
const sportsFields = { Player: { properties: { position: { type: 'string' }, sportsName: { type: 'string' } } } };

/**
 * Passing empty properties stands for a registration that asks for no sports data.
 */
async function open(data: TeamMembersAddDialogData, properties: object = sportsFields) {
  const close = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideRouter([]),
      provideTranslateService(),
      provideOpenDialog(close),
      { provide: MAT_DIALOG_DATA, useValue: data },
      { provide: ApiCountriesService, useValue: { getCountries: () => of([]) } },
      {
        provide: ApiInscriptionsService,
        useValue: {
          getInscriptionRequestByIdNew: () => of({ inscriptions: [{ inscriptionRequest: [request] }] }),
          getInscriptionSchemas: () => of({ playerForm: { properties } }),
        },
      },
      {
        provide: ApiSectionsService,
        useValue: {
          getAllSections: () => of([sections[1]]),
          getPositions: ([sport]: string[]) => of([{ id: sport }]),
        },
      },
    ],
  });
  // Injecting a service closes the TestBed configuration, so the providers have to be complete by
  // now. The sections and spies have to be in place before the component is created, because it
  // reads its services while it is constructed.
  TestBed.inject(SectionsService).setSections(sections);
  // When the dialog adds a role, it keeps just the teams that pass a rights check on this service.
  vi.spyOn(TestBed.inject(AuthService), 'isCoordinatorOf').mockReturnValue(true);
  const [apiSeasonsService, apiTeamsService] = [TestBed.inject(ApiSeasonsService), TestBed.inject(ApiTeamsService)];
  vi.spyOn(apiSeasonsService, 'getSeasons').mockReturnValue(of(seasons));
  vi.spyOn(apiSeasonsService, 'getSeasonToShow').mockResolvedValue(seasons[0]);
  vi.spyOn(apiTeamsService, 'getClubTeams').mockImplementation((id) => of(teams[id!]));
  // User 7 is already in team 10; other users are in no team.
  vi.spyOn(apiTeamsService, 'getClubTeamsByUser').mockImplementation((user) =>
    of(user === '7' ? [entry('10', '1')] : []),
  );
  const loader = TestbedHarnessEnvironment.loader(TestBed.createComponent(TeamMembersAddDialogComponent));
  // Fields are addressed by position: 0 is the season and 1 is the team.
  const choose = async (field: number, text: string) => {
    const select = (await loader.getAllHarnesses(MatSelectHarness))[field];
    await select.clickOptions({ text });
  };
  const submit = async () => (await loader.getHarness(MatButtonHarness.with({ selector: '[type=submit]' }))).click();
  return { close, loader, choose, submit };
}

describe('TeamMembersAddDialogComponent', () => {
  // The table names the season to pick and the team id expected on closing, where -1 means no
  // team. For user 7 team 10 is taken, which leaves 20 as the one free team. The last row expects
  // team 11 back although it belongs to season "last".
  it.each<[string, TeamMembersAddDialogData, season: string, team: string]>([
    ['none of several teams', { type: 'request-rol' }, 'now', '-1'],
    ["another season's only team", { type: 'request-rol' }, 'last', '11'],
    ['no team in an empty season', { rol: 'coaches' }, 'next', '-1'],
    ['the only team that the user is not in', { rol: 'coaches', param: { userId: '7' } }, 'now', '20'],
    ['a preselected team of another season', { rol: 'players', param: { data: { teamId: '11' } } }, 'now', '11'],
  ])('closes with %s', async (_, data, season, team) => {
    const { close, choose, submit } = await open(data);
    await choose(0, season);
    await submit();
    expect(close).toHaveBeenCalledWith({ team });
  });

  // Teams 10 and 20 are both free, so neither is preselected and the first submit has to be
  // refused.
  it('adds nobody to a team that was not chosen', async () => {
    const { close, choose, submit } = await open({ rol: 'players' });
    await submit();
    expect(close).not.toHaveBeenCalled();
    await choose(1, 'Team 10');
    await submit();
    expect(close).toHaveBeenCalledWith({ team: '10' });
  });

  // Team 10 plays sport 18 and keeps the position, while team 20 plays sport 22 and loses it. The
  // sports name is kept in both cases. Team 10 can be picked here even though user 7 is in it.
  it.each([
    ['10', { position: '18', sportsName: 'Leo' }],
    ['20', { sportsName: 'Leo' }],
  ])("returns a registration request's sports data for the sport of team %s", async (team, Player) => {
    const { close, loader, choose, submit } = await open({
      param: { inscription: true, isTable: true, data: { id: '31' }, userId: '7' },
    });
    // The sports fields appear after the request has loaded; the harness lookup fails until then,
    // and waitFor repeats it.
    await vi.waitFor(() => loader.getHarness(MatInputHarness.with({ value: 'Leo' })));
    await choose(1, `Team ${team}`);
    // Zero is a valid shirt number but falsy, so this also checks that it is not dropped as if it
    // were missing.
    await (await loader.getHarness(MatInputHarness)).setValue('0');
    await submit();
    await vi.waitFor(() => expect(close).toHaveBeenCalled());
    expect(close).toHaveBeenCalledWith({ team, playerForm: { Player }, isInscription: true, number: 0 });
  });

  it('proposes a team that the applicant is not in, and stays open with all that was typed until it is accepted', async () => {
    // Only the first call fails; later ones resolve, so the second submit goes through.
    const assign = vi.fn().mockRejectedValueOnce(new Error('offline'));
    const { close, loader, submit } = await open({
      assign,
      param: { inscription: true, isTable: true, data: { id: '31' }, userId: '7' },
    });
    await vi.waitFor(() => loader.getHarness(MatInputHarness.with({ value: 'Leo' })));
    await (await loader.getHarness(MatInputHarness)).setValue('9');
    await submit();
    await vi.waitFor(() => expect(assign).toHaveBeenCalledOnce());
    expect(close).not.toHaveBeenCalled();
    // Nothing is typed again before this second attempt, so the number 9 expected below must have
    // survived the failure.
    await submit();
    await vi.waitFor(() => expect(close).toHaveBeenCalled());
    expect(assign).toHaveBeenLastCalledWith(expect.objectContaining({ team: '20', number: 9 }));
  });

  // Without isTable the given data serves as the request, and no request is fetched. The season
  // parameter selects "last", whose single team 11 is proposed. No number was typed, so the result
  // has no number key.
  it('needs no sports data if the registration asks for none, and starts in its season', async () => {
    const { close, submit } = await open({ param: { inscription: true, data: request, season: 'last' } }, {});
    // Submitting does nothing until the data has loaded, so the click itself is repeated along
    // with the expectation.
    await vi.waitFor(async () => {
      await submit();
      expect(close).toHaveBeenCalledWith({ team: '11', playerForm: {}, isInscription: true });
    });
  });
});
