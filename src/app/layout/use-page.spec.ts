/*
 * Runs `usePage` through real navigations and compares what ends up in the layout and the bars.
 * Small screens are routed below a shell, below a host of embedded screens and at the top level,
 * so the same screen can be seen in different surroundings. The layout is caught from the
 * `setLayout` broadcast, while titles, links and the bottom bar are read from `GlobalVars`.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, RouterOutlet } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { AppService } from '@core/services/app.service';
import { provideEmbeddedScreens, usePage } from './use-page';

/**
 * Module state that outlives a test, so `beforeEach` sets it back.
 */
const shellTitle = signal('');

@Component({ selector: 'app-shell', imports: [RouterOutlet], template: '<router-outlet />' })
class ShellComponent {
  constructor() {
    usePage(() => ({ layout: 'vertical', title: shellTitle(), customLink: '/admin/menu' }));
  }
}

@Component({ selector: 'app-child', template: '' })
class ChildComponent {
  constructor() {
    usePage({ layout: 'teams', title: 'Child', customLink: null, bottomBar: false });
  }
}

@Component({ selector: 'app-plain', template: '' })
class PlainComponent {
  constructor() {
    // An explicit undefined counts as left out: the title comes from the shell, or is '' without
    // one.
    usePage({ title: undefined, bottomItem: 'more' });
  }
}

@Component({
  selector: 'app-tabs',
  imports: [RouterOutlet],
  template: '<router-outlet />',
  providers: [provideEmbeddedScreens()],
})
class TabsComponent {
  constructor() {
    usePage({ layout: 'page', title: 'Tabs' });
  }
}

describe('usePage', () => {
  const children = [
    { path: 'child', component: ChildComponent },
    { path: 'plain', component: PlainComponent },
  ];
  let harness: RouterTestingHarness;
  // Changes only on a broadcast, so it holds the last layout announced, not one computed on
  // reading.
  let layout: string;

  function shown() {
    // Runs pending effects first, or a changed `shellTitle` would not have reached the bars yet.
    harness.detectChanges();
    const { navbarTop, navbarBottom } = TestBed.inject(GlobalVars);
    return { layout, title: navbarTop.title, link: navbarTop.customLink, bottomBar: navbarBottom.status };
  }

  beforeEach(async () => {
    shellTitle.set('Shell');
    const routes = [
      { path: 'shell', component: ShellComponent, children },
      { path: 'tabs', component: TabsComponent, children },
      ...children,
    ];
    TestBed.configureTestingModule({ providers: [provideRouter(routes), provideTranslateService()] });
    TestBed.runInInjectionContext(() => TestBed.inject(AppService).subscribe('setLayout', ({ t }) => (layout = t)));
    harness = await RouterTestingHarness.create();
  });

  it('lets a child override its shell until it closes, even when the shell changes later', async () => {
    await harness.navigateByUrl('/shell/child');
    // The shell's entry keeps its place before the child's when it is set again, so "Child" still
    // wins over "Late".
    shellTitle.set('Late');
    expect(shown()).toEqual({ layout: 'teams', title: 'Child', link: null, bottomBar: false });
    await harness.navigateByUrl('/shell/plain');
    expect(shown()).toEqual({ layout: 'vertical', title: 'Late', link: '/admin/menu', bottomBar: true });
  });

  it('leaves nothing of the previous page in the bars', async () => {
    await harness.navigateByUrl('/shell/plain');
    await harness.navigateByUrl('/plain');
    // The layout is not compared: `/plain` names none, so "vertical" stays.
    expect(shown()).toMatchObject({ title: '', link: null });
  });

  it('ignores embedded screens, but not their host', async () => {
    await harness.navigateByUrl('/tabs/child');
    // The child's "teams" and hidden bottom bar would show here if it were not ignored.
    expect(shown()).toEqual({ layout: 'page', title: 'Tabs', link: null, bottomBar: true });
  });
});
