import {
  afterNextRender,
  booleanAttribute,
  Component,
  DestroyRef,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import type { ElementRef } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type * as Leaflet from 'leaflet';
import { environment } from '@environments/environment';
import type { Position } from './map.service';

/** A map with one marker at its centre. It hides itself if there are no tiles or the library fails to load. */
@Component({
  selector: 'app-map',
  template: `<div #canvas role="group" [attr.aria-label]="label()"></div>`,
  styleUrl: './map.component.css',
  // The library creates its own elements.
  encapsulation: ViewEncapsulation.None,
  host: { '[hidden]': '!isAvailable()' },
})
export class MapComponent {
  private readonly destroyRef = inject(DestroyRef);
  private readonly translate = inject(TranslateService);
  private readonly canvas = viewChild.required<ElementRef<HTMLElement>>('canvas');

  readonly position = input.required<Position>();
  readonly zoom = input.required<number>();
  readonly label = input.required<string>();
  /** The marker can be dragged, and the map has zoom buttons. */
  readonly editable = input(false, { transform: booleanAttribute });
  readonly dragged = output<Position>();

  protected readonly isAvailable = signal(!!environment.maps.tiles);
  private readonly drawn = signal<{ map: Leaflet.Map; marker: Leaflet.Marker } | null>(null);

  constructor() {
    afterNextRender(() => {
      if (this.isAvailable()) this.draw().catch(() => this.isAvailable.set(false));
    });
    // Two effects, so that a moved marker keeps the zoom that the person has chosen.
    effect(() => {
      this.drawn()?.marker.setLatLng(this.position());
      this.drawn()?.map.panTo(this.position(), { animate: false });
    });
    effect(() => this.drawn()?.map.setView(untracked(this.position), this.zoom(), { animate: false }));
  }

  private async draw(): Promise<void> {
    const { default: leaflet } = await import('leaflet');
    if (this.destroyRef.destroyed) return;
    const canvas = this.canvas().nativeElement;
    const map = leaflet.map(canvas, {
      center: this.position(),
      zoom: this.zoom(),
      zoomControl: false,
      attributionControl: false,
      // One finger and the plain wheel scroll the page. Two fingers, or the wheel with Control, move the map.
      dragging: this.editable() || !leaflet.Browser.mobile,
    });
    canvas.parentElement!.addEventListener(
      'wheel',
      (event) => event.ctrlKey || event.metaKey || event.stopPropagation(),
      { capture: true, passive: true },
    );
    if (this.editable()) {
      const zoomInTitle = this.translate.instant('global.common.zoom');
      const zoomOutTitle = this.translate.instant('global.common.zoom_out');
      leaflet.control.zoom({ zoomInTitle, zoomOutTitle }).addTo(map);
    }
    leaflet.tileLayer(environment.maps.tiles).addTo(map);
    if (environment.maps.attribution) {
      leaflet.control.attribution({ prefix: environment.maps.attribution }).addTo(map);
    }
    const icon = leaflet.divIcon({
      className: 'map-marker',
      html: '<i class="fas fa-location-dot" aria-hidden="true"></i>',
      iconSize: [44, 44],
      iconAnchor: [22, 44],
    });
    const marker = leaflet
      .marker(this.position(), { icon, title: this.label(), draggable: this.editable() })
      .addTo(map);
    marker.on('dragend', () => {
      const { lat, lng } = marker.getLatLng().wrap();
      this.dragged.emit({ lat, lng });
    });
    // In a dialog the size settles only after the map has been drawn.
    const resizes = new ResizeObserver(() => map.invalidateSize());
    resizes.observe(canvas);
    this.destroyRef.onDestroy(() => {
      resizes.disconnect();
      map.remove();
    });
    this.drawn.set({ map, marker });
  }
}
