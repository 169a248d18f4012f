/*
 * Checks two ways in which markup and addresses get into a page: `SafePipe` and the SVG icon
 * component. A value goes through the pipe and then through Angular's sanitizer in the matching
 * context, as it would in a template. For the icon, `fetch` is replaced to return a given file,
 * and the element drawn from it is examined.
 */
import { Component, SecurityContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DomSanitizer } from '@angular/platform-browser';
import { ClubsService } from '@core/services/clubs.service';
import { SafePipe } from './safe.pipe';
import { SvgIconComponent } from '../images/svg-icon.component';

@Component({ imports: [SvgIconComponent], template: '<app-svg-icon iconUrl="icon.svg" />' })
class PageComponent {}

describe('markup and addresses from outside', () => {
  // A link without a language gets "es". A path that begins with "es" or "ca" counts as having
  // one.
  const languages = { getLanguageInUseCode: () => 'es', getActiveLanguageCodes: () => ['es', 'ca'] };
  const providers = [SafePipe, { provide: ClubsService, useValue: languages }];

  // Of the links, "/es/team/5" has a language and "/files/rules.pdf" has an extension, so both
  // stay as they are.
  it.each<[kind: 'url' | 'resourceUrl' | undefined, value: string, shown: string]>([
    [undefined, '<p style="color: red" onclick="x()">a</p><script>x()</script>', '<p style="color:red;">a</p>'],
    [undefined, '<a href="/games?from=1">a</a>', '<a href="/es/games?from=1">a</a>'],
    [undefined, '<a href="/es/team/5">a</a>', '<a href="/es/team/5">a</a>'],
    [undefined, '<a href="/files/rules.pdf">a</a>', '<a href="/files/rules.pdf">a</a>'],
    ['url', 'https://example.org', 'https://example.org'],
    ['url', 'javascript:x()', ''],
    ['resourceUrl', 'https://example.org/video', 'https://example.org/video'],
    ['resourceUrl', 'javascript:x()', 'about:blank'],
    ['resourceUrl', 'data:text/html,x', 'about:blank'],
  ])('as %s, %s becomes %s', (kind, value, shown) => {
    const contexts = {
      html: SecurityContext.HTML,
      url: SecurityContext.URL,
      resourceUrl: SecurityContext.RESOURCE_URL,
    };
    TestBed.configureTestingModule({ providers });
    const marked = TestBed.inject(SafePipe).transform(value, kind);
    // The sanitizer returns a value marked for its own context unchanged, so this compares the
    // pipe's own result.
    expect(TestBed.inject(DomSanitizer).sanitize(contexts[kind ?? 'html'], marked)).toBe(shown);
  });

  it('trusts no script', () => {
    TestBed.configureTestingModule({ providers });
    // The cast lets a kind outside the type reach the `default` branch.
    expect(() => TestBed.inject(SafePipe).transform('x()', 'script' as never)).toThrow(
      'Invalid safe type specified: script',
    );
  });

  // Without a `viewBox`, one is made from the width and height. An existing one is kept, and a
  // reply that is no SVG draws nothing.
  it.each([
    ['<svg width="24" height="16"><script>x()</script><path d="M0 0" onload="x()"/></svg>', '0 0 24 16'],
    ['<?xml version="1.0"?><svg width="24" height="16" viewBox="0 0 48 32"><path d="M0 0"/></svg>', '0 0 48 32'],
    ['Not found', undefined],
  ])('draws %s into the page', async (file, viewBox) => {
    vi.stubGlobal('fetch', async () => new Response(file));
    const fixture = TestBed.createComponent(PageComponent);
    await fixture.whenStable();
    const icon = (fixture.nativeElement as HTMLElement).querySelector('svg');
    expect(icon?.getAttribute('viewBox')).toBe(viewBox);
    // When no icon is expected, both sides are undefined.
    expect(icon?.innerHTML).toBe(viewBox && '<path d="M0 0"></path>');
    expect((fixture.nativeElement as HTMLElement).querySelector('app-svg-icon')?.textContent).toBe('');
    vi.unstubAllGlobals();
  });
});
