import { DOCUMENT, inject } from '@angular/core';
import type { Provider } from '@angular/core';
import { BEFORE_APP_SERIALIZED } from '@angular/platform-server';

/**
 * Puts the styles of the components in the order in which the page first uses them. Without this they stand in the order
 * in which the components were created, which depends on how fast the responses came.
 */
export const provideOrderedStyles = (): Provider => ({
  provide: BEFORE_APP_SERIALIZED,
  multi: true,
  useFactory: () => {
    const document = inject(DOCUMENT);
    return () => orderStyles(document);
  },
});

export function orderStyles({ head, body }: Document): void {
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
