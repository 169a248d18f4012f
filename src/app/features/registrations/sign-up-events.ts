import type { Id, ValidationBody } from '@core/records';

/** What the validation stepper moves on to: the purchase step or the team dialog. */
export interface NextPhase {
  purchase?: true;
  inscriptionData?: ValidationBody;
  teamAssign?: true;
  userId?: Id | null;
}

declare module '@core/services/app.service' {
  interface AppEvents {
    /** A request has been validated. */
    success: object;
    nextPhaseInscription: NextPhase;
    /** The payment step has moved to its payment methods. */
    initializePayment: object;
    /** The payer has saved a bank account or a card. */
    dataUploaded: object;
    /** Takes the payment step back to its products. */
    resetPaymentdata: null;
  }
}
