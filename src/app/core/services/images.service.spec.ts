/*
 * Checks that two instances sharing one device's storage keep each other's replaced pictures.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ImagesService } from './images.service';

/** Starts the application anew on the same device. */
function openTab(): ImagesService {
  TestBed.resetTestingModule().configureTestingModule({ providers: [provideTranslateService()] });
  return TestBed.inject(ImagesService);
}

it('remembers the pictures that were replaced in several tabs', () => {
  const [first, second] = [openTab(), openTab()];
  first.renew('user', '7');
  // This instance read the storage before "7" was written, so `renew` must read it again to keep
  // "7".
  second.renew('user', '8');
  expect(openTab().getUserLogoMediumUrl('7')).toMatch(/\?\d+$/);
});
