/*
 * Places the ranking box with its default inputs and marks the section once a loaded ranking has
 * no rows.
 */
import { Component } from '@angular/core';
import { RankingBoxComponent } from '../ranking-dialog/ranking-box.component';

@Component({
  selector: 'app-ranking-widget',
  imports: [RankingBoxComponent],
  template: '<section id="ranking-widget" [class.empty]="box.isEmpty()"><app-ranking-box #box /></section>',
  styleUrl: './ranking-widget.component.scss',
})
export class RankingWidgetComponent {}
