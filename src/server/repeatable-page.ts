import { DOCUMENT, inject } from '@angular/core';
import type { Provider } from '@angular/core';
import { BEFORE_APP_SERIALIZED } from '@angular/platform-server';

/** Makes two renders of the same data give the same page, however fast the responses came. */
export const provideRepeatablePage = (): Provider => ({
  provide: BEFORE_APP_SERIALIZED,
  multi: true,
  useFactory: () => {
    const document = inject(DOCUMENT);
    return () => {
      orderStyles(document);
      // A field gets this class when it is 300 ms old, so that it is not animated at first. The browser adds it anew.
      const name = 'mat-form-field-animations-enabled';
      for (const field of document.querySelectorAll(`.${name}`)) field.classList.remove(name);
    };
  },
});

/**
 * Puts the styles of the components in the order in which the page first uses them. Without this they stand in the order
 * in which the components were created.
 */
function orderStyles({ head, body }: Document): void {
  const places = new Map<string, number>();
  for (const { attributes } of body.querySelectorAll('*')) {
    for (const { name } of attributes) {
      if (name.startsWith('_nghost-') && !places.has(name)) places.set(name, places.size);
    }
  }
  /** Styles without a component of their own, such as those of a button, apply to what lies inside the others. */
  const placeOf = ({ textContent: text }: Element) => {
    const component = /_ng(?:host|content)-([\w-]+)/.exec(text ?? '')?.[1];
    return places.get(`_nghost-${component}`) ?? places.size;
  };
  const styles = [...head.querySelectorAll('style[ng-app-id]')].map((style) => ({ style, place: placeOf(style) }));
  for (const { style } of styles.sort((a, b) => a.place - b.place)) head.appendChild(style);
}
