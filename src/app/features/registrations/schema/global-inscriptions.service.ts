import { Injectable } from '@angular/core';
import type { CustomSchema, Json, PathObject } from '@core/records';
import { catalogueAnswers, customAnswers, formatDate } from './answers';
import { editorModel, schemaOfRows } from './editor-model';
import type { AdminFieldRow, AdminInscriptionFormModel } from './editor-model';
import { getColumnType } from './field-catalogues';
import type { InscriptionSchemaKind } from './field-catalogues';
import { catalogueModel, customModel, reducedModel } from './form-model';
import type { InscriptionFormModel } from './form-model';

/**
 * The schema converters, with the schemas that a screen has read so far. Add it to the screen's `providers`, so that two
 * open forms never share their custom sections.
 */
@Injectable()
export class GlobalInscriptionsService {
  private optionalSchema: InscriptionFormModel = {};
  private readonly baseSchemas = new Map<InscriptionSchemaKind, PathObject>();

  readonly DataToInscriptionForm = catalogueModel;
  readonly formatDate = formatDate;
  readonly getColumnType = getColumnType;

  /** Returns the custom sections of every schema read since `clearOptionalSchema`. */
  OptionalDataToInscriptionForm(schema: CustomSchema | undefined): InscriptionFormModel {
    return (this.optionalSchema = { ...this.optionalSchema, ...customModel(schema) });
  }

  clearOptionalSchema(): void {
    this.optionalSchema = {};
  }

  InscriptionFormToData(values: Json): [personal: Json, sports: Json, custom: Json] {
    return [
      catalogueAnswers(values, 'zaldek'),
      catalogueAnswers(values, 'player'),
      customAnswers(values, this.optionalSchema),
    ];
  }

  DataToFormValidate(_data: unknown, schema: PathObject, kind: InscriptionSchemaKind = 'zaldek'): InscriptionFormModel {
    return reducedModel(schema, kind);
  }

  DataToAdminInscriptionForm(schema: PathObject, kind: InscriptionSchemaKind = 'zaldek'): AdminInscriptionFormModel {
    return editorModel(schema, kind);
  }

  DataToAdminInscriptionFormCreate(
    base: PathObject,
    kind: InscriptionSchemaKind = 'zaldek',
  ): AdminInscriptionFormModel {
    return this.DataToAdminInscriptionFormModify(base, base, kind);
  }

  DataToAdminInscriptionFormModify(
    base: PathObject,
    own: PathObject | null | undefined,
    kind: InscriptionSchemaKind = 'zaldek',
  ): AdminInscriptionFormModel {
    this.baseSchemas.set(kind, base);
    return editorModel(base, kind, own ?? { properties: {} });
  }

  AdminInscriptionFormToData(
    rows: Readonly<Record<string, readonly AdminFieldRow[]>>,
    kind: InscriptionSchemaKind = 'zaldek',
  ): PathObject {
    const base = this.baseSchemas.get(kind);
    if (!base) throw new Error(`The base schema "${kind}" must be read before its rows are saved`);
    return schemaOfRows(base, rows, kind);
  }
}
