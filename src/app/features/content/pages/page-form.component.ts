import {
  afterRenderEffect,
  Component,
  computed,
  inject,
  Injector,
  input,
  resource,
  signal,
  untracked,
} from '@angular/core';
import type { OnInit } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import { outcomeAt } from '@core/api-error';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { askBeforeLosing } from '@shared/forms/unsaved-changes';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import type { PageEditor } from '@shared/text/rich-text/page-editor';
import { getQuillPageToolbar } from '@shared/text/rich-text/page-toolbar';
import { notBlank } from '@shared/forms/not-blank';
import { isBuilderPage } from '../content-page';
import { pagesList } from './page-row';

export interface PageFields {
  title: string;
  status: string;
  /** It is left out if it stays as it is. That of a page-builder page may change only on the content site. */
  content?: string;
}

/** The form of a new or a stored page. Projected fields follow the title. Saving returns to the list. */
@Component({
  selector: 'app-page-form',
  imports: [
    AlertsComponent,
    AppLinkDirective,
    FormActionsComponent,
    FormFields,
    LoadStateComponent,
    MatButton,
    MatSlideToggle,
    TranslatePipe,
  ],
  templateUrl: './page-form.component.html',
  styles: `
    .editor {
      margin: var(--space-4) 0;
    }

    .editor ::ng-deep .ql-editor {
      min-height: 320px;
    }
  `,
})
export class PageFormComponent implements OnInit {
  private readonly injector = inject(Injector);

  readonly page = input<PageFields>({ title: '', status: 'publish' });
  readonly verb = input.required<string>();
  readonly send = input.required<(fields: PageFields) => Observable<unknown>>();

  protected readonly pagesList = pagesList;
  protected readonly form = new FormGroup({
    title: new FormControl('', { nonNullable: true, validators: [Validators.required, notBlank] }),
    /** Null for a status that the switch cannot show, such as "private": saving must not change it unasked. */
    visible: new FormControl<boolean | null>(null, Validators.required),
  });
  protected readonly sending = submission(this.form);

  protected readonly isBuilt = computed(() => isBuilderPage(this.page().content));
  protected readonly factory = resource({
    params: () => (this.isBuilt() ? undefined : true),
    loader: () => getQuillPageToolbar(this.injector),
  });
  protected readonly editor = signal<PageEditor | undefined>(undefined);
  /** The stored text as the editor writes it, which may lack some of its markup. Null while it is unknown. */
  private savedHtml: string | null = null;

  constructor() {
    afterRenderEffect(() => {
      const create = this.factory.hasValue() ? this.factory.value() : null;
      if (create) untracked(() => this.open(create('#quill', this.page().content)));
    });
    // The text is no control of the form.
    askBeforeLosing(() => !this.sending.busy() && this.hasNewText());
  }

  ngOnInit(): void {
    const { title, status } = this.page();
    this.form.setValue({ title, visible: ['publish', 'draft'].includes(status) ? status === 'publish' : null });
  }

  protected async save(): Promise<void> {
    const { title, visible } = this.form.getRawValue();
    const editor = this.editor();
    // The editor drops what it does not know, such as merged cells. A text that nobody has touched must keep them.
    const isWritten = this.page().content === undefined || this.hasNewText();
    const fields = {
      title,
      status: visible ? 'publish' : 'draft',
      ...(editor && isWritten && { content: editor.html }),
    };
    // The navigation is part of the submission, so a second press cannot create the page again.
    await this.sending.run(
      async () => {
        // Without a response, either text may be stored, so another try sends the text even if it is the former one.
        if (fields.content !== undefined) this.savedHtml = null;
        await firstValueFrom(this.send()(fields));
        // If the list fails to open, this page stays, and has nothing left to lose.
        this.savedHtml ??= fields.content ?? null;
        await this.sending.goOn(pagesList);
      },
      { unanswered: outcomeAt(pagesList) },
    );
  }

  private open(editor: PageEditor): void {
    this.savedHtml = editor.html;
    this.editor.set(editor);
  }

  private hasNewText(): boolean {
    const editor = this.editor();
    return !!editor && editor.html !== this.savedHtml;
  }
}
