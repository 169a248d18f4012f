/*
 * Renders a person once as a name and once as a picture, and checks that private people get
 * neither a link nor a picture of their own.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import type { UserRecord } from '@core/records';
import { PersonComponent } from './person.component';

@Component({
  imports: [PersonComponent],
  template: '<app-person [person]="person" /><app-person [person]="person" [pictureSize]="32" />',
})
class PageComponent {
  person?: UserRecord;
}

it.each<[kind: string, person: Partial<UserRecord> | undefined, name: string, isKnown: boolean]>([
  ['a public person', { id: '7', username: 'ana1', firstName: 'Ana', lastName: 'Gil' }, 'Ana Gil', true],
  ['a person without a first name', { id: '7', username: 'ana1', firstName: '', lastName: 'Gil' }, 'ana1 Gil', true],
  ['a private person', { id: '7', username: 'undefined' }, 'module.user.private_name', false],
  ['a private person of a ranking', { id: '7' }, 'module.user.private_name', false],
  ['nobody', undefined, '', false],
])('shows %s', async (_kind, person, name, isKnown) => {
  // No translations are loaded, so the private name appears as its key.
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(PageComponent);
  // Must be set before the first rendering, which `whenStable` waits for.
  fixture.componentInstance.person = person as UserRecord;
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  // The picture adds no text, so the name is expected once.
  expect(page.textContent.trim()).toBe(name);
  expect([...page.querySelectorAll('a')].map((link) => link.getAttribute('href')?.endsWith('/user/ana1'))).toEqual(
    isKnown ? [true, true] : [],
  );
  // `toBe` is strict: a picture without any `src` would give undefined and fail, even where false
  // is expected.
  expect(page.querySelector('img')?.getAttribute('src')?.includes('/users/7/')).toBe(isKnown);
});
