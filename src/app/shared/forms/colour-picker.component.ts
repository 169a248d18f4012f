import { CdkTrapFocus } from '@angular/cdk/a11y';
import { CdkConnectedOverlay } from '@angular/cdk/overlay';
import { Component, ElementRef, inject, input, output, signal, viewChild, ViewEncapsulation } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ColorPickerDirective, ColorPickerService } from 'ngx-color-picker';

/** A button with the projected content that opens a colour picker. Only the picker's "accept" reports a colour. */
@Component({
  selector: 'app-colour-picker',
  imports: [CdkConnectedOverlay, CdkTrapFocus, ColorPickerDirective, TranslatePipe],
  template: `
    <button type="button" aria-haspopup="dialog" [attr.aria-expanded]="isOpen()" (click)="open()">
      <span class="swatch" [style.background]="colour()"></span>
      <ng-content />
    </button>
    <ng-template
      cdkConnectedOverlay
      cdkConnectedOverlayHasBackdrop
      cdkConnectedOverlayPush
      cdkConnectedOverlayBackdropClass="cdk-overlay-transparent-backdrop"
      [cdkConnectedOverlayOrigin]="host"
      [cdkConnectedOverlayOpen]="isOpen()"
      (backdropClick)="isOpen.set(false)"
      (detach)="isOpen.set(false)"
    >
      <div
        #panel
        class="colour-picker-panel"
        role="dialog"
        cdkTrapFocus
        cdkTrapFocusAutoCapture
        [attr.aria-label]="label()"
        (keydown.enter)="acceptFromField($event)"
      >
        <span
          cpDialogDisplay="inline"
          cpOutputFormat="hex"
          cpAlphaChannel="disabled"
          cpWidth="272px"
          [cpToggle]="true"
          [colorPicker]="colour()"
          [cpPresetColors]="presets()"
          [cpPresetLabel]="'global.common.colors' | translate"
          [cpOKButton]="true"
          [cpOKButtonText]="'global.button.accept' | translate"
          [cpCancelButton]="true"
          [cpCancelButtonText]="'global.button.cancel' | translate"
          (cpToggleChange)="show(panel)"
          (colorPickerChange)="draft = $event"
          (colorPickerSelect)="accept()"
          (colorPickerCancel)="isOpen.set(false)"
        ></span>
      </div>
    </ng-template>
  `,
  styleUrl: './colour-picker.component.scss',
  // The library draws the picker, so encapsulated styles would not reach it.
  encapsulation: ViewEncapsulation.None,
})
export class ColourPickerComponent {
  private readonly colours = inject(ColorPickerService);
  private readonly overlay = viewChild(CdkConnectedOverlay);
  protected readonly host = inject(ElementRef);

  /** A colour in hexadecimal, rgb() or hsl() notation. */
  readonly colour = input.required<string>();
  /** The accessible name of the pop-up. */
  readonly label = input.required<string>();
  /** The notation that `picked` uses. People always type hexadecimal codes, which is how they know their colours. */
  readonly format = input<'hex' | 'hsla' | 'rgba'>('hex');
  readonly presets = input<string[]>([]);
  readonly picked = output<string>();

  protected readonly isOpen = signal(false);
  protected draft: string | null = null;

  protected open(): void {
    this.draft = null;
    this.isOpen.set(true);
  }

  /** The picker is invisible at first, so that the focus cannot be trapped in it, and has no size to find a place for. */
  protected show(panel: HTMLElement): void {
    setTimeout(() => {
      this.overlay()?.overlayRef?.updatePosition();
      const field = panel.querySelector<HTMLInputElement>('.hex-text input');
      field?.setAttribute('aria-label', 'Hex');
      field?.select();
    });
  }

  protected accept(): void {
    const hsva = this.colours.stringToHsva(this.draft ?? this.colour());
    if (hsva) this.picked.emit(this.colours.outputFormat(hsva, this.format(), 'disabled'));
    this.isOpen.set(false);
  }

  protected acceptFromField(event: Event): void {
    if (!(event.target instanceof HTMLInputElement)) return;
    event.preventDefault();
    this.accept();
  }
}
