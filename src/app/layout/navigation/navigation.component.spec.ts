/*
 * Runs the real menu components, navigation service and router together on a small model, and
 * checks which sections are open and which entry is marked through their ARIA attributes. Each
 * test starts on the Players page with the People section open. After a navigation or a press the
 * tests wait until the fixture is stable, because signals reach the DOM only with the next
 * rendering.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AppService } from '@core/services/app.service';
import type { NavigationItem } from './navigation-item';
import { NavigationComponent } from './navigation.component';
import { NavigationService } from './navigation.service';

const item = (title: string, url: string): NavigationItem => ({ id: title, title, type: 'item', url });
const section = (title: string, ...children: NavigationItem[]): NavigationItem => ({
  ...{ id: title, title, type: 'collapse', children },
});
/**
 * Addresses overlap on purpose: "/admin/users" is also a prefix of "/admin/users/players", so the
 * longer match has to win.
 */
const model = [
  section('People', item('All', '/admin/users'), item('Players', '/admin/users/players')),
  section('Money', item('Summary', '/admin/money'), section('More', item('Deep', '/admin/money/deep'))),
  section('News', { ...item('Posts', '/admin/posts/list'), area: '/admin/posts' }, item('Tags', '/admin/posts/tags')),
  { ...item('Hidden', '/admin/hidden'), type: 'subheader' as const },
  item('Padres &amp; <b>madres</b>', '/admin/parents'),
];

@Component({ selector: 'app-page', imports: [NavigationComponent], template: '<fuse-navigation />' })
class PageComponent {}

describe('NavigationComponent', () => {
  let page: HTMLElement;

  const texts = (selector: string) => [...page.querySelectorAll(selector)].map((found) => found.textContent?.trim());
  // Lists the open sections in document order, an outer one before those inside it.
  const open = () => texts('[aria-expanded=true]');
  // The text must equal the whole label. A title without a button is passed over silently, and the
  // expectation after it then fails.
  const press = async (title: string) => {
    [...page.querySelectorAll('button')].find((button) => button.textContent?.trim() === title)?.click();
    await harness.fixture.whenStable();
  };
  let harness: RouterTestingHarness;

  beforeEach(async () => {
    // One wildcard route serves all addresses, so the router keeps the same page component and
    // `page` stays valid after navigating.
    TestBed.configureTestingModule({
      providers: [provideRouter([{ path: '**', component: PageComponent }]), provideTranslateService()],
    });
    // Must precede the creation of the page, since the menu reads this flag once. The legal links
    // would otherwise follow the last entry.
    TestBed.inject(AppService).setIsAdmin();
    TestBed.inject(NavigationService).setNavigationModel({ model });
    harness = await RouterTestingHarness.create('/es/admin/users/players?pos=1');
    page = harness.routeNativeElement as HTMLElement;
  });

  it('opens on the page shown and marks its closest entry alone', async () => {
    expect(open()).toEqual(['People']);
    expect(texts('[aria-current=page]')).toEqual(['Players']);
    // No entry has this address, so the nearest one above it, "/admin/users", is marked.
    await TestBed.inject(Router).navigateByUrl('/es/admin/users/7');
    await harness.fixture.whenStable();
    expect(texts('[aria-current=page]')).toEqual(['All']);
    await TestBed.inject(Router).navigateByUrl('/es/admin/money/deep');
    await harness.fixture.whenStable();
    expect(open()).toEqual(['Money', 'More']);
  });

  it.each([
    ['/es/admin/posts/element/7', ['Posts']],
    ['/es/admin/posts/tags/7', ['Tags']],
    ['/es/admin/postscripts', []],
  ])('marks the entry of an area unless another is closer: %s', async (address, marked) => {
    await TestBed.inject(Router).navigateByUrl(address);
    await harness.fixture.whenStable();
    expect(texts('[aria-current=page]')).toEqual(marked);
  });

  it('shuts the other sections, but neither those around the opened one nor the one with the page', async () => {
    await press('News');
    expect(open()).toEqual(['People', 'News']);
    await press('Money');
    expect(open()).toEqual(['People', 'Money']);
    await press('More');
    expect(open()).toEqual(['People', 'Money', 'More']);
    // Closing a section is announced like opening one, so More, which lies inside Money and does
    // not hold the page, closes too.
    await press('Money');
    expect(open()).toEqual(['People']);
  });

  it('reads character references as text and leaves out what it cannot draw', () => {
    expect(texts('fuse-nav-vertical-item').at(-1)).toBe('Padres & <b>madres</b>');
    expect(page.textContent).not.toContain('Hidden');
  });

  it('adds an entry below another one, which becomes a section', async () => {
    TestBed.inject(NavigationService).addNavigationItem('News.Posts', item('Drafts', '/admin/drafts'));
    // No entry has the id None, so the menu stays as it is.
    TestBed.inject(NavigationService).addNavigationItem('News.None', item('Lost', '/admin/lost'));
    await harness.fixture.whenStable();
    expect(texts('button')).toContain('Posts');
    expect(page.textContent).toContain('Drafts');
    expect(page.textContent).not.toContain('Lost');
  });
});
