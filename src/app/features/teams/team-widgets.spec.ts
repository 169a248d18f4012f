/*
 * Checks the picture addresses of the table's image cell and the names in a team's box. Each test
 * builds its component through `element`, which sets the inputs and returns the rendered host. The
 * club id is set before each test, because some addresses are built from it.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { environment } from '@environments/environment';
import type { TeamRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { CustomRenderImageItemComponent } from '@shared/zaldek-table/cells/custom-render-image-item.component';
import type { ItemImage } from '@shared/zaldek-table/cells/custom-render-image-item.component';
import { TeamBoxInfoComponent } from './shared/team-box-info.component';

function element(component: Parameters<typeof TestBed.createComponent>[0], inputs: object): HTMLElement {
  const fixture = TestBed.createComponent(component);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  // Renders synchronously, so the returned element can be queried at once. Inputs have to be set
  // before this, as required ones are read while rendering.
  fixture.detectChanges();
  return fixture.nativeElement;
}

beforeEach(() => {
  TestBed.configureTestingModule({ providers: [provideRouter([]), provideTranslateService()] });
  // Club 1 is the current club. An image without a `clubId` falls back to it, as the row with team
  // 11 shows, whereas the team users name club 2 themselves.
  TestBed.inject(ClubsService).setClubId('1');
});

// The second value is the path after the API's base address, or null if no picture is expected at
// all. Coaches share the address of players.
it.each<[ItemImage, address: string | null]>([
  [
    { item: 'teamUser', id: '7', imageId: '9', clubId: '2', teamId: '11' },
    '/clubs/2/teams/11/players/7/picture/9.medium.jpg',
  ],
  [
    { item: 'coach', id: '7', imageId: '9', clubId: '2', teamId: '11' },
    '/clubs/2/teams/11/players/7/picture/9.medium.jpg',
  ],
  [{ item: 'club', id: '2' }, '/clubs/2/images/clubTransparent.png'],
  [{ item: 'team', id: '11', imageId: '9' }, '/clubs/1/teams/11/picture/9.thumbnail.jpg'],
  [{ item: 'inscription' }, null],
])('shows %o with the picture %s', (image, address) => {
  const picture = element(CustomRenderImageItemComponent, { rowData: { image } }).querySelector('img');
  // For a null address the right side stays null and matches a cell without an `img`. Otherwise
  // the base address is put in front, since `+` binds tighter than `&&`.
  expect(picture?.getAttribute('src') ?? null).toBe(address && environment.api.URL + address);
});

it('shows a player without a picture as anybody', () => {
  // A null `imageId` still draws an `img`, with the default avatar, unlike the inscription above,
  // which has none.
  const image: ItemImage = { item: 'teamUser', id: '7', imageId: null, clubId: '2', teamId: '11' };
  const picture = element(CustomRenderImageItemComponent, { rowData: { image } }).querySelector('img');
  expect(picture?.getAttribute('src')).toBe(environment.defaultAvatar);
});

// Club 1 is the current one and goes by its editable names, while club 2 goes by its `febName`.
it.each([
  ['1', 'El Faro', 'Sénior'],
  ['2', 'C.D. FARO', 'FARO A'],
])('names a team of club %s %s, %s', (id, club, team) => {
  const names = { name: 'Faro', febName: 'C.D. FARO', editableName: 'El Faro' };
  // Both rows use the same names, so only the club id can make the difference. The box joins the
  // texts without a space, as in 'El FaroSénior'.
  const record = { clubId: id, name: 'A', febName: 'FARO A', editableName: 'Sénior', club: { id, ...names } };
  const box = element(TeamBoxInfoComponent, { team: record as unknown as TeamRecord });
  expect(box.textContent).toBe(club + team);
});
