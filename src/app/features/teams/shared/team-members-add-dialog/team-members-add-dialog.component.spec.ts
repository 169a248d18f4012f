/*
 * Checks what the team dialog passes to close() for each way of opening it. open() builds the
 * dialog with fixed seasons, sections and teams, and returns helpers that operate the real selects
 * and the submit button through Material harnesses. The sign-up form is not rendered; the tests
 * for registration requests play its part by broadcasting on the AppService bus, which the dialog
 * listens to. Bus handlers must therefore be in place before the step that triggers them.
 */
import { TestbedHarnessEnvironment } from '@angular/cdk/testing/testbed';
import { provideHttpClient } from '@angular/common/http';
import { DeferBlockBehavior, TestBed } from '@angular/core/testing';
import { MatButtonHarness } from '@angular/material/button/testing';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatInputHarness } from '@angular/material/input/testing';
import { MatSelectHarness } from '@angular/material/select/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { SeasonRecord, SportSectionRecord, TeamListEntry } from '@core/records';
import { AppService } from '@core/services/app.service';
import { SectionsService } from '@core/services/sections.service';
import type { TeamMembersAddDialogData } from '../open-dialogs';
import { TeamMembersAddDialogComponent } from './team-members-add-dialog.component';

/**
 * The first entry doubles as the current season, so the dialog starts with "now" unless a test
 * says otherwise.
 */
const seasons = ['now', 'last', 'next'].map((id) => ({ id, title: id })) as SeasonRecord[];
const sections = [
  { id: '2', name: 'Futsal', sportId: '22', visibility: true },
  { id: '1', name: 'Basketball', sportId: '18', visibility: true },
  { id: '3', name: 'Hidden', visibility: false },
] as SportSectionRecord[];
const entry = (id: string, sectionId: string) =>
  ({ team: { id, sectionId, editableName: `Team ${id}` } }) as TeamListEntry;
/**
 * Team 30 heads the list but belongs to the hidden section, and section 2 is listed before section
 * 1. The expected first team, 10, can therefore not come from the order of the input alone.
 */
const teams: Record<string, TeamListEntry[]> = {
  now: [entry('30', '3'), entry('10', '1'), entry('20', '2')],
  last: [entry('11', '1')],
  next: [],
};

async function open(data: TeamMembersAddDialogData) {
  const close = vi.fn();
  // Manual keeps deferred blocks from rendering on their own, so no sign-up form answers on the
  // bus alongside the test.
  TestBed.configureTestingModule({
    deferBlockBehavior: DeferBlockBehavior.Manual,
    providers: [
      provideHttpClient(),
      provideRouter([]),
      provideTranslateService(),
      { provide: MatDialogRef, useValue: { close, id: 'dialog' } },
      { provide: MAT_DIALOG_DATA, useValue: data },
    ],
  });
  // The sections and spies have to be set before the component is created, because it may read
  // them while starting up.
  TestBed.inject(SectionsService).setSections(sections);
  const [apiSeasonsService, apiTeamsService] = [TestBed.inject(ApiSeasonsService), TestBed.inject(ApiTeamsService)];
  vi.spyOn(apiSeasonsService, 'getSeasons').mockReturnValue(of(seasons));
  vi.spyOn(apiSeasonsService, 'getCurrentSeason').mockResolvedValue(seasons[0]);
  vi.spyOn(apiTeamsService, 'getClubTeams').mockImplementation((id) => of(teams[id!]));
  // Only user 7 is in a team, which is team 10.
  vi.spyOn(apiTeamsService, 'getClubTeamsByUser').mockImplementation((user) =>
    of(user === '7' ? [entry('10', '1')] : []),
  );
  const loader = TestbedHarnessEnvironment.loader(TestBed.createComponent(TeamMembersAddDialogComponent));
  // The field is the position among the selects: 0 for the season, 1 for the team. They are looked
  // up at each call, so selects rendered later are found too.
  const choose = async (field: number, text: string) => {
    const select = (await loader.getAllHarnesses(MatSelectHarness))[field];
    await select.clickOptions({ text });
  };
  const submit = async () => (await loader.getHarness(MatButtonHarness.with({ selector: '[type=submit]' }))).click();
  return { close, loader, choose, submit, bus: TestBed.inject(AppService) };
}

describe('TeamMembersAddDialogComponent', () => {
  // In the fourth row user 7 is already in team 10, so 20 is the first one left. In the fifth, the
  // preselected team 11 belongs to "last" and must survive although the season shown is "now".
  it.each<[string, TeamMembersAddDialogData, season: string, team: string]>([
    ['the first team that is offered', { type: 'request-rol' }, 'now', '10'],
    ["another season's first team", { type: 'request-rol' }, 'last', '11'],
    ['no team in an empty season', { type: 'request-rol' }, 'next', '-1'],
    ['the first team that the user is not in', { rol: 'coaches', param: { userId: '7' } }, 'now', '20'],
    ['a preselected team of another season', { rol: 'players', param: { data: { teamId: '11' } } }, 'now', '11'],
  ])('closes with %s', async (_, data, season, team) => {
    const { close, choose, submit } = await open(data);
    await choose(0, season);
    await submit();
    expect(close).toHaveBeenCalledWith({ team });
  });

  it("returns the sign-up form's data for a registration request, also for a team that the user is in", async () => {
    const { close, loader, choose, submit, bus } = await open({ param: { inscription: true, userId: '7' } });
    const sports = vi.fn();
    bus.subscribe('teamChanged', sports);
    // Answers the dialog's request for data at once, in place of the sign-up form.
    bus.subscribe('getPlayerData', () => bus.broadcast('receivedPlayerData', { Info: { height: 180 } }));
    await choose(1, 'Team 20');
    // Team 20 is in section 2, whose sport is 22, so the form is told which sport to ask about.
    expect(sports).toHaveBeenLastCalledWith([{ sportId: '22' }]);
    // User 7 is in team 10. Outside a registration request that would remove it from the choices.
    await choose(1, 'Team 10');
    // Zero is a valid number here and has to arrive as 0, which a plain truthiness check would
    // lose.
    await (await loader.getHarness(MatInputHarness)).setValue('0');
    await submit();
    expect(close).toHaveBeenCalledWith({
      team: '10',
      playerForm: { Info: { height: 180 } },
      isInscription: true,
      number: 0,
    });
  });

  it('closes at once, in the season of the registration, if the form has nothing to ask', async () => {
    const { close, submit, bus } = await open({ param: { inscription: true, season: 'last' } });
    // Nothing answers "getPlayerData" in this test, so the dialog can close only if this message
    // makes it stop waiting for the form.
    bus.broadcast('dontShowInscription', {});
    await submit();
    expect(close).toHaveBeenCalledWith({ team: '11', playerForm: {}, isInscription: true });
  });
});
