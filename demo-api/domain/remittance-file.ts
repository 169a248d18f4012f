/*
 * Turns a remittance and its movements into the XML text of a direct-debit order. The creditor
 * comes from the saving account's billing profile, the debtors from the bank accounts that the
 * club holds for the payers. Small markup helpers nest the elements, and debit writes one
 * transaction per movement into a single payment block.
 */
import type { DemoClub } from '../core/store.ts';
import type { Movement, Remittance } from '../data/movements.ts';
import { bankAccountOf, billingData, findSaving } from './accounting.ts';
import { findPerson } from './people.ts';

/**
 * Replaces the five characters that XML reserves by their decimal references; null and undefined
 * become empty text. tag does not escape its content, so free text has to pass through here first.
 */
const text = (value: unknown) => String(value ?? '').replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`);

/** Wraps markup in nested elements: `tag('A/B', 'x')` is `<A><B>x</B></A>`. */
const tag = (path: string, ...content: string[]): string =>
  path.split('/').reduceRight((inner, name) => `<${name}>${inner}</${name}>`, content.join(''));

/**
 * The identifier under which a Spanish creditor collects direct debits: its tax id with two check digits and the code of
 * its business unit. The check digits leave out that code.
 */
function creditorId(cif = ''): string {
  const taxId = cif.replace(/[^a-z\d]/gi, '').toUpperCase();
  // Letters count from A = 10 to Z = 35. For the tax id A1, the text A1ES00 becomes 101142800,
  // which leaves 27 modulo 97; 98 - 27 = 71 gives ES71000A1. BigInt is needed because a full tax
  // id yields more digits than a number holds exactly.
  const digits = [...`${taxId}ES00`].map((sign) => parseInt(sign, 36)).join('');
  return `ES${String(98n - (BigInt(digits) % 97n)).padStart(2, '0')}000${taxId}`;
}

/** Writes the direct-debit order for the bank (ISO 20022, pain.008.001.02). */
export function remittanceFile(club: DemoClub, remittance: Remittance, movements: Movement[]): string {
  const { iso, decimals } = club.record.clubConfig.coin;
  // Amounts are kept in the smallest unit of the currency: 1250 with two decimals is written as
  // 12.50. Sums are taken before this conversion, so no rounding adds up.
  const amount = (value: number) => (value / 10 ** decimals).toFixed(decimals);
  const saving = findSaving(club.id, remittance.savingId);
  const creditor = findPerson(saving.facturactionProfile)!;
  // Also serves as the payment block's id and as the prefix of each transaction's id, which ties
  // all three together.
  const messageId = `${billingData(creditor.id).code ?? 'SEPA'}-${remittance.id}`;
  // Used in the header and in the payment block alike, since the one block holds all movements.
  const totals =
    tag('NbOfTxs', String(movements.length)) +
    tag('CtrlSum', amount(movements.reduce((sum, { value }) => sum + value, 0)));

  const debit = ({ id, value, concept, payUserId }: Movement) => {
    const account = bankAccountOf(club.id, payUserId);
    const signedOn = tag('DtOfSgntr', remittance.createdAt.slice(0, 10));
    // The concept is cut to 140 characters before escaping; the other way round, the cut could
    // split a character reference. The schema fixes the order of elements, so these arguments must
    // keep theirs.
    return tag(
      'DrctDbtTxInf',
      tag('PmtId/EndToEndId', text(`${messageId}-${id}`)),
      `<InstdAmt Ccy="${iso}">${amount(value)}</InstdAmt>`,
      tag('DrctDbtTx/MndtRltdInf', tag('MndtId', `M${payUserId}`), signedOn),
      tag('DbtrAgt/FinInstnId/Othr/Id', 'NOTPROVIDED'),
      tag('Dbtr/Nm', text(account?.owner)),
      tag('DbtrAcct/Id/IBAN', text(account?.IBAN)),
      tag('RmtInf/Ustrd', text(concept.slice(0, 140))),
    );
  };

  const header = tag(
    'GrpHdr',
    tag('MsgId', text(messageId)),
    tag('CreDtTm', remittance.createdAt.slice(0, 19)),
    totals,
    tag('InitgPty/Nm', text(creditor.firstName)),
  );
  const payment = tag(
    'PmtInf',
    tag('PmtInfId', text(messageId)),
    tag('PmtMtd', 'DD'),
    totals,
    tag('PmtTpInf', tag('SvcLvl/Cd', 'SEPA'), tag('LclInstrm/Cd', 'CORE'), tag('SeqTp', 'RCUR')),
    tag('ReqdColltnDt', remittance.payDate.slice(0, 10)),
    tag('Cdtr/Nm', text(creditor.firstName)),
    tag('CdtrAcct/Id/IBAN', text(saving.IBAN)),
    tag('CdtrAgt/FinInstnId/ClrSysMmbId/MmbId', text(saving.bankIdentifier)),
    tag('CdtrSchmeId/Id/PrvtId/Othr', tag('Id', text(creditorId(creditor.cif[0]))), tag('SchmeNm/Prtry', 'SEPA')),
    ...movements.map((movement) => `\n${debit(movement)}`),
  );
  return `<?xml version="1.0" encoding="UTF-8"?>
<Document xmlns="urn:iso:std:iso:20022:tech:xsd:pain.008.001.02">
${tag('CstmrDrctDbtInitn', header, '\n', payment)}
</Document>
`;
}
