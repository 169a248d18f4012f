import { Directive, DOCUMENT, ElementRef, inject, input, SecurityContext } from '@angular/core';
import type { OnChanges } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import type { SafeHtml } from '@angular/platform-browser';

/**
 * Sets an element's HTML like `innerHTML`, but leaves a text alone that the rendering server has already drawn. Inserting
 * it again would take a link away from under the reader's finger.
 */
@Directive({ selector: '[appHtml]' })
export class HtmlDirective implements OnChanges {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly document = inject(DOCUMENT);
  private readonly sanitizer = inject(DomSanitizer);

  readonly appHtml = input.required<SafeHtml | string | null>();

  ngOnChanges(): void {
    const html = this.sanitizer.sanitize(SecurityContext.HTML, this.appHtml()) ?? '';
    const isDrawn = this.element.hasChildNodes() && this.element.innerHTML === this.asWrittenByBrowser(html);
    if (!isDrawn) this.element.innerHTML = html;
  }

  private asWrittenByBrowser(html: string): string {
    const template = this.document.createElement('template');
    template.innerHTML = html;
    return template.innerHTML;
  }
}
