/*
 * Writes an address into the href of one link element, which is either handed over or looked up in
 * the head on first use and then kept.
 */
import { DOCUMENT, inject, Injectable } from '@angular/core';
import type { Renderer2 } from '@angular/core';

/** The canonical link of the page. */
@Injectable({ providedIn: 'root' })
export class LinkService {
  private readonly document = inject(DOCUMENT);
  private renderer: Renderer2 | null = null;
  private element: Element | null = null;

  setRenderer(renderer: Renderer2): void {
    this.renderer = renderer;
  }

  setElement(element: Element): void {
    this.element = element;
  }

  addTag(address: string): void {
    // A lookup that finds nothing leaves the field null, so the next call searches again.
    const link = (this.element ??= this.document.head.querySelector('.urlCanonical'));
    if (!link) return;
    if (this.renderer) this.renderer.setAttribute(link, 'href', address);
    else link.setAttribute('href', address);
  }
}
