import { TestbedHarnessEnvironment } from '@angular/cdk/testing/testbed';
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { MatButtonHarness } from '@angular/material/button/testing';
import { MatDialogRef } from '@angular/material/dialog';
import { MatSelectHarness } from '@angular/material/select/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { SeasonRecord, SportSectionRecord, TeamListEntry } from '@core/records';
import { SectionsService } from '@core/services/sections.service';
import { TeamMembersAddDialogComponent } from './team-members-add-dialog.component';

const seasons = ['now', 'last', 'next'].map((id) => ({ id, title: id })) as SeasonRecord[];
const sections = [
  { id: '2', name: 'Futsal', visibility: true },
  { id: '1', name: 'Basketball', visibility: true },
  { id: '3', name: 'Hidden', visibility: false },
] as SportSectionRecord[];
const entry = (id: string, sectionId: string) =>
  ({ sectionId, team: { id, editableName: `Team ${id}` } }) as TeamListEntry;
const teams: Record<string, TeamListEntry[]> = {
  now: [entry('30', '3'), entry('10', '1'), entry('20', '2')],
  last: [entry('11', '1')],
  next: [],
};

describe('TeamMembersAddDialogComponent', () => {
  it.each([
    ['now', ['Team 20', 'Team 10'], '20'],
    ['last', ['Team 11'], '11'],
    ['next', [], '-1'],
  ])('offers the teams of the season "%s" by section, the first one chosen', async (season, offered, chosen) => {
    const close = vi.fn();
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideRouter([]),
        provideTranslateService(),
        { provide: MatDialogRef, useValue: { close } },
      ],
    });
    TestBed.inject(SectionsService).setSections(sections);
    const apiSeasonsService = TestBed.inject(ApiSeasonsService);
    vi.spyOn(apiSeasonsService, 'getSeasons').mockReturnValue(of(seasons));
    vi.spyOn(apiSeasonsService, 'getCurrentSeason').mockResolvedValue(seasons[0]);
    vi.spyOn(TestBed.inject(ApiTeamsService), 'getClubTeams').mockImplementation((id) => of(teams[id!]));
    const loader = TestbedHarnessEnvironment.loader(TestBed.createComponent(TeamMembersAddDialogComponent));

    const [seasonSelect] = await loader.getAllHarnesses(MatSelectHarness);
    await seasonSelect.open();
    await seasonSelect.clickOptions({ text: season });
    const [, teamSelect] = await loader.getAllHarnesses(MatSelectHarness);
    await teamSelect.open();
    const texts = await Promise.all((await teamSelect.getOptions()).map((option) => option.getText()));
    expect(texts.slice(1)).toEqual(offered);
    await teamSelect.close();
    await (await loader.getHarness(MatButtonHarness.with({ text: 'module.teams.player_requested' }))).click();
    expect(close).toHaveBeenCalledWith({ team: chosen });
  });
});
