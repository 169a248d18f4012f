/*
 * Follows one image through its chain of substitutes: its own address, then the club's default
 * picture, then a bundled one. Failures are simulated with dispatched error events, and the `src`
 * attribute is read after each round.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { ClubsService } from '@core/services/clubs.service';
import { LazyLoadImageDirective } from './lazy-load-image.directive';

@Component({
  imports: [LazyLoadImageDirective],
  template: `<img appLazyLoadImage alt="" type="player" src="photo.jpg" />`,
})
class Photo {}

it('shows a bundled picture when a new club has no default picture either', () => {
  TestBed.configureTestingModule({ providers: [provideRouter([]), provideTranslateService()] });
  TestBed.inject(ClubsService).setClubId('1');
  const fixture = TestBed.createComponent(Photo);
  const image: HTMLImageElement = fixture.nativeElement.querySelector('img');
  // Rendering has to come first, because the directive reads from the attribute which address has
  // failed.
  const shown = () => {
    fixture.detectChanges();
    return image.getAttribute('src');
  };
  expect(shown()).toBe('photo.jpg');
  // A page from the server finds the failure itself, and still gets the event.
  image.dispatchEvent(new Event('error'));
  // Nothing was rendered in between, so this records `photo.jpg` a second time and must not skip
  // the club's default picture.
  image.dispatchEvent(new Event('error'));
  expect(shown()).toMatch(/clubs\/1\/images\/player\.jpg$/);
  image.dispatchEvent(new Event('error'));
  expect(shown()).toBe('assets/img/default-user.jpg');
});
