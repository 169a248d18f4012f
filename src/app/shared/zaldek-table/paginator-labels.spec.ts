/*
 * Renders a real paginator with the custom labels and checks its button names and range text.
 */
import { TestBed } from '@angular/core/testing';
import { MatPaginator, MatPaginatorIntl } from '@angular/material/paginator';
import { provideTranslateService } from '@ngx-translate/core';
import { TranslationService } from '@core/services/translation.service';
import { PaginatorLabels } from './paginator-labels';

it('labels a paginator in the language in use, also after a change', async () => {
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: MatPaginatorIntl, useClass: PaginatorLabels }],
  });
  const fixture = TestBed.createComponent(MatPaginator);
  fixture.componentRef.setInput('length', 70);
  const paginator: HTMLElement = fixture.nativeElement;

  // Both languages run on the same paginator, so the second round proves that existing labels are
  // replaced.
  for (const [code, next] of [
    ['es-ES', 'Siguiente'],
    ['fi-FI', 'Seuraava'],
  ]) {
    await TestBed.inject(TranslationService).changeLanguage(code);
    await fixture.whenStable();
    expect(paginator.querySelector(`button[aria-label="${next}"]`)).not.toBeNull();
    // Material's default page size is 50, so the first page of 70 entries ends at 50.
    expect(paginator.textContent).toContain('1 – 50 / 70');
  }
});
