/*
 * Renders the card of a player without edit rights and checks its text, that it holds no link or
 * button, and which photo it shows after two broadcasts. The team is set before the card is
 * created, because the card reads it only once.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import type { TeamRecord } from '@core/records';
import { BannersService } from '@core/services/banners.service';
import { TeamService } from '@core/services/team.service';
import { TeamMembersListComponent } from './team-members-list.component';

it("shows the number 0, links nothing for a reader, and follows only its own member's photo", async () => {
  TestBed.configureTestingModule({ providers: [provideRouter([]), provideTranslateService()] });
  TestBed.inject(TeamService).setData({ id: '11', clubId: '1' } as TeamRecord);
  const fixture = TestBed.createComponent(TeamMembersListComponent);
  fixture.componentRef.setInput('isPlayer', true);
  // 0 is a valid number that must not turn into the '-' of a player without one.
  fixture.componentRef.setInput('user', { id: '7', firstName: 'Ana', playerOne: { number: 0, imageId: '1' } });
  await fixture.whenStable();
  TestBed.inject(BannersService).broadcast('newImageTeamUser', { userId: '7', imageId: '2' });
  // User 8 is not on this card, so picture 2 has to stay although this broadcast comes last.
  TestBed.inject(BannersService).broadcast('newImageTeamUser', { userId: '8', imageId: '3' });
  await fixture.whenStable();

  const card: HTMLElement = fixture.nativeElement;
  expect(card.textContent?.trim()).toBe('0 Ana');
  expect(card.querySelector('a, button')).toBeNull();
  expect(card.querySelector('img')?.src).toContain('/clubs/1/teams/11/players/7/picture/2.medium.jpg');
});
