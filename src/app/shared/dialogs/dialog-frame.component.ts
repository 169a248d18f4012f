import {
  afterNextRender,
  afterRenderEffect,
  booleanAttribute,
  Component,
  computed,
  contentChild,
  ElementRef,
  inject,
  input,
  output,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormGroupDirective } from '@angular/forms';
import { hasModifierKey } from '@angular/cdk/keycodes';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatDialogActions, MatDialogContent, MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { merge } from 'rxjs';
import { Batches } from '@communications/batches';
import { AlertsComponent } from '../feedback/alerts/alerts.component';
import { BusyLabelComponent } from '../feedback/busy-label.component';
import { LoadStateComponent } from '../feedback/load-state.component';
import type { Loadable } from '../feedback/load-state.component';
import type { RecordEditor } from '../forms/record-editor';
import { firstField } from '../forms/focus-invalid';
import type { Submission } from '../forms/submission';
import { UnsavedChanges } from '../forms/unsaved-changes';
import type { Changes } from '../forms/unsaved-changes';

/**
 * The title, the scrolling content and the foot of every dialog. With a `verb` the foot shows "cancel" and the main
 * button, which submits the `<form [formGroup]>` in the content or, if there is none, emits `accepted`. Further buttons
 * carry the attribute `dialogActions`.
 *
 *     <app-dialog-frame [heading]="'…' | translate" verb="global.button.save" [submission]="sending">
 *       <form class="form-grid" [formGroup]="form" (ngSubmit)="save()">…</form>
 *     </app-dialog-frame>
 */
@Component({
  selector: 'app-dialog-frame',
  imports: [
    AlertsComponent,
    BusyLabelComponent,
    LoadStateComponent,
    MatButton,
    MatDialogActions,
    MatDialogContent,
    MatDialogTitle,
    MatIconButton,
    TranslatePipe,
  ],
  templateUrl: './dialog-frame.component.html',
  styleUrl: './dialog-frame.component.scss',
  host: { class: 'modal-zaldek' },
})
export class DialogFrameComponent {
  private readonly dialogRef = inject(MatDialogRef);
  private readonly unsavedChanges = inject(UnsavedChanges);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly heading = input.required<string>();
  readonly icon = input<string>();
  /** The catalogue keys of the buttons. An empty `cancelText` leaves that button out. */
  readonly verb = input<string>();
  readonly busyText = input('global.button.saving');
  readonly cancelText = input('global.button.cancel');
  /** The frame shows the submission's error above the foot, and cannot be closed while it is busy. */
  readonly submission = input<Submission>();
  /**
   * The record that the form changes, as `recordForm` returns it, in place of a submission. Until the form can be filled, the
   * frame shows how the loading goes and disables the main button, and the dialog leaves the form out:
   * `@if (tag.isReady()) { … }`.
   */
  readonly record = input<Loadable & Pick<RecordEditor<object, object>, 'isReady'> & { sending?: Submission }>();
  /** Both `disabled` and `danger` apply to the main button. */
  readonly disabled = input(false);
  readonly danger = input(false, { transform: booleanAttribute });
  /** The user cannot close the dialog in any way. */
  readonly locked = input(false);
  /** Escape and a click outside do nothing. */
  readonly keepsOpen = input(false);
  /** The result that the opener gets when the user dismisses the dialog. */
  readonly closesWith = input<unknown>();
  readonly accepted = output();

  private readonly form = contentChild(FormGroupDirective);
  private readonly formHost = contentChild<FormGroupDirective, ElementRef<HTMLElement>>(FormGroupDirective, {
    read: ElementRef,
  });

  protected readonly formElement = computed(() => this.formHost()?.nativeElement.closest('form'));
  protected readonly formId = `${this.dialogRef.id}-form`;
  protected readonly missing = computed(() => (this.record()?.isReady() ? undefined : this.record()));
  protected readonly sending = computed(() => this.submission() ?? this.record()?.sending);
  protected readonly busy = computed(() => this.sending()?.busy() ?? false);
  protected readonly isLocked = computed(() => this.locked() || this.busy());
  protected readonly progress = inject(Batches).progress;

  constructor() {
    // The dialog library would close it without a question.
    this.dialogRef.disableClose = true;
    // A dialog of several steps has a frame for each of them.
    const attempts = merge(this.dialogRef.backdropClick(), this.dialogRef.keydownEvents()).pipe(takeUntilDestroyed());
    attempts.subscribe((event) => {
      if (event instanceof KeyboardEvent && (event.key !== 'Escape' || hasModifierKey(event))) return;
      event.preventDefault();
      if (!this.isLocked() && !this.keepsOpen()) void this.dismiss();
    });
    // The opener may leave the page while the dialog still fades out.
    this.dialogRef.beforeClosed().subscribe(() => this.unsavedChanges.forget((changes) => this.holds(changes)));
    afterNextRender({ write: () => describeByIntroduction(this.host) });
    // The form may appear later than the dialog, once its data has loaded.
    afterRenderEffect(() => {
      const [form, element] = [this.form(), this.formElement()];
      if (!form || !element) return;
      element.id = this.formId;
      focusFirstField(form, element);
    });
  }

  /** The button's label says that the changes go, so it does not ask. */
  protected cancel(): void {
    this.dialogRef.close(this.closesWith());
  }

  protected async dismiss(): Promise<void> {
    if (await this.unsavedChanges.mayLose((changes) => this.holds(changes))) this.cancel();
  }

  private holds({ host }: Changes): boolean {
    return !!this.host.closest('mat-dialog-container')?.contains(host);
  }

  protected accept(): void {
    if (!this.formElement() && !this.busy()) this.accepted.emit();
  }

  /** Enter sends a form from each of its fields. In a dialog that picks rows it would be a long way to the button. */
  protected acceptFromRow(event: Event): void {
    const isChoice = (event.target as Element).matches('tbody input[type=checkbox]');
    if (!isChoice || !this.verb() || this.danger() || this.disabled() || this.missing()) return;
    event.preventDefault();
    this.accept();
  }
}

/**
 * The focus goes past the text that a dialog starts with, to its first field or button. As the dialog's description the
 * text is still read out.
 */
function describeByIntroduction(frame: HTMLElement): void {
  const dialog = frame.closest('mat-dialog-container');
  if (!dialog || dialog.hasAttribute('aria-describedby')) return;
  const parts = [...frame.querySelector('mat-dialog-content')!.children];
  const end = parts.findIndex((part) => !part.matches('p, app-alerts'));
  const texts = parts.slice(0, end < 0 ? undefined : end).filter((part) => part.textContent.trim());
  texts.forEach((text, i) => (text.id ||= `${dialog.id}-text-${i}`));
  if (texts.length) dialog.setAttribute('aria-describedby', texts.map(({ id }) => id).join(' '));
}

function focusFirstField(form: FormGroupDirective, element: HTMLFormElement): void {
  const field = element.querySelector<HTMLElement>('[cdkFocusInitial]') ?? firstField(element);
  if (!field) return;
  field.setAttribute('cdkFocusInitial', '');
  field.focus();
  // The user did not choose this field, so leaving it unchanged must not show its error.
  const forgetVisit = () => {
    if (form.pristine && !form.submitted) form.control.markAsUntouched();
  };
  field.addEventListener('focusout', forgetVisit);
}
