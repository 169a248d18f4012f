import { DOCUMENT, inject, Injectable } from '@angular/core';

/** Makes the browser ask before the document is left while it holds something that has not been sent. */
@Injectable({ providedIn: 'root' })
export class Unsent {
  private readonly window = inject(DOCUMENT).defaultView;
  private readonly held = new Set<() => boolean>();

  /** Call it when something unsent may exist. Returns the function that ends this. */
  hold(exists = (): boolean => true): () => void {
    const entry = () => exists();
    // A page with this listener cannot be restored at once by the back button, so it exists only while it is needed.
    if (!this.held.size) this.window?.addEventListener('beforeunload', this.ask);
    this.held.add(entry);
    return () => {
      this.held.delete(entry);
      if (!this.held.size) this.window?.removeEventListener('beforeunload', this.ask);
    };
  }

  /** Lets the document go without a question, whatever it still holds. */
  giveUp(): void {
    this.window?.removeEventListener('beforeunload', this.ask);
  }

  exists(): boolean {
    return [...this.held].some((exists) => exists());
  }

  private readonly ask = (event: Event) => {
    if (this.exists()) event.preventDefault();
  };
}
