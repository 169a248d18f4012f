import type { Id, Json, ValidationBody } from '@core/records';

/** What the validation stepper moves on to: the purchase step or the team dialog. */
export interface NextPhase {
  purchase?: true;
  inscriptionData?: ValidationBody;
  teamAssign?: true;
  userId?: Id | null;
}

declare module '@core/services/app.service' {
  interface AppEvents {
    /** The sign-up form shows its payment step, or has returned from it. */
    configPaymentData: { value: boolean };
    /** One applicant has been signed up. */
    nextUser: object;
    /** The last applicant has been signed up, or a request validated. */
    success: object;
    nextPhaseInscription: NextPhase;
    /** The edited answers of a request have been saved. */
    realoadIreq: null;
    cancelRequestEdition: null;
    /** The team dialog asks its form for the sports data, and gets them in `receivedPlayerData`. */
    getPlayerData: object;
    receivedPlayerData: Json;
    /** The form of the team dialog has no field to show. */
    dontShowInscription: object;
    teamChanged: { sportId: Id }[];
    /** The payment step has moved to its payment methods. */
    initializePayment: object;
    /** The payer has saved a bank account or a card. */
    dataUploaded: object;
    /** Takes the payment step back to its products. */
    resetPaymentdata: null;
  }
}
