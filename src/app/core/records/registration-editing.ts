import type { Day, FileText, Html, Id } from './base';
import type { InscriptionFormSchema } from './registration-forms';
import type {
  InscriptionRecord,
  InscriptionSchemas,
  ProductGroup,
  ProductGroupSub,
  ProductPrice,
  ShopProductRecord,
} from './registrations';

export type InscriptionPrivateData = InscriptionRecord['privateData'];
/** `id` is null for a new group; a null bound sets no limit. */
export type OptionalChildGroup = {
  id: Id | null;
  title: string;
  description: string;
  max: number | null;
  min: number | null;
  childInscriptions: Id[];
};
export type ConditionLink = { inscriptionCheckFormId: Id; required: boolean };
/** In whole currency units, for information only. It has an `id` once it is stored. */
export type InformativePrice = { description: string; price: number; id?: Id };
export type InscriptionImage = { file: FileText; filename: string };

export type InscriptionFields = {
  childInscriptions: Id[];
  childInscriptionsOptionalGroups: OptionalChildGroup[];
  private: boolean;
  privateData?: InscriptionPrivateData;
  title: string;
  description: Html;
  seasonId: Id;
  initialDate?: Day | null;
  finalDate?: Day | null;
  active: boolean;
  forTeam: boolean;
  tutorNumber: number;
  sections: Id[];
};

/** The information text of each section of the base schemas, by its key. */
export type InscriptionQuestions = InscriptionFormSchema & { inscriptionInternalTitles: Record<string, string> };

/** A new registration. */
export type InscriptionDefinition = InscriptionQuestions & {
  inscription: InscriptionFields;
  image?: InscriptionImage;
  inscriptionPrices: InformativePrice[];
  inscriptionRelationCheckForms: ConditionLink[];
};

/** The changes to a stored registration. Schemas and conditions are accepted only while it has no requests. */
export type InscriptionPatch = Partial<InscriptionQuestions> & {
  inscription: Partial<InscriptionFields> & { childInscriptionsOptionalGroupsDeleted?: Id[] };
  inscriptionDelete?: { initialDate?: true; finalDate?: true };
  image?: InscriptionImage;
  imageDelete?: true;
  inscriptionPricesAdd?: InformativePrice[];
  inscriptionPricesDelete?: Id[];
  inscriptionRelationCheckFormsAdd?: ConditionLink[];
  inscriptionRelationCheckFormsDelete?: Id[];
};

/** The schemas of a registration as they come for its editor. `images` has an entry if it has a picture. */
export type InscriptionSchemasForEdit = Omit<InscriptionSchemas, 'inscriptions'> & {
  inscriptions: InscriptionRecord[];
  images?: Record<Id, unknown>;
  prices?: InscriptionRecord['inscriptionPrice'];
};

/** What the price configurator decides of a product. */
export type ProductPrices = Pick<ShopProductBody, 'savingId' | 'mandatory' | 'productGroup'>;
/** New elements have no id yet. */
type Unsaved<T extends { id: Id }, Parts = unknown> = Omit<T, 'id' | keyof Parts> & { id?: Id } & Parts;
export type ProductPriceBody = Unsaved<ProductPrice>;
export type ProductGroupSubBody = Unsaved<ProductGroupSub, { productGroupSubPrice: ProductPriceBody[] }>;
export type ProductGroupBody = Unsaved<
  ProductGroup,
  {
    productGroupAttributes: Unsaved<ProductGroup['productGroupAttributes'][number]>[];
    productGroupSub: ProductGroupSubBody[];
  }
>;
/** `inscriptionId` attaches the first product to a registration; `inscriptionData` creates the registration with it. */
export type ShopProductBody = Unsaved<
  ShopProductRecord,
  { productGroup: ProductGroupBody[]; inscriptionId?: Id; inscriptionData?: InscriptionDefinition }
>;
