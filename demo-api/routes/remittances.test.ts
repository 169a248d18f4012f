/*
 * Creates two dues through the API, gathers them in a remittance and examines the XML file that
 * comes out. The file is checked twice: `outlineOf` reduces it to element names with their
 * children, which must follow the order in `schema`, and `textsOf` picks out values by element
 * name.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { callAs, origin, tokenOf } from '../core/harness.ts';
import { db } from '../core/store.ts';

const base = '/clubs/1/accounting';

/** What the parts of the order hold, in the order that its schema demands. */
const schema: Record<string, string> = {
  CstmrDrctDbtInitn: 'GrpHdr PmtInf',
  GrpHdr: 'MsgId CreDtTm NbOfTxs CtrlSum InitgPty',
  PmtInf:
    'PmtInfId PmtMtd NbOfTxs CtrlSum PmtTpInf ReqdColltnDt Cdtr CdtrAcct CdtrAgt CdtrSchmeId DrctDbtTxInf DrctDbtTxInf',
  PmtTpInf: 'SvcLvl LclInstrm SeqTp',
  DrctDbtTxInf: 'PmtId InstdAmt DrctDbtTx DbtrAgt Dbtr DbtrAcct RmtInf',
  MndtRltdInf: 'MndtId DtOfSgntr',
};

/** Returns each element's name with the names of its children. */
function outlineOf(xml: string): [name: string, children: string][] {
  const found: { name: string; children: string[] }[] = [];
  // A stack of the elements still open. The nameless one at the bottom gives the top element a
  // parent to be added to.
  const open: typeof found = [{ name: '', children: [] }];
  // `slash` is empty for an opening tag. The XML declaration is skipped, since `?` is not a word
  // character. A self-closing tag would count as left open and fail the comparison at the next
  // closing tag.
  for (const [, slash, name] of xml.matchAll(/<(\/?)(\w+)[^>]*>/g)) {
    if (slash) {
      assert.equal(open.pop()?.name, name);
      continue;
    }
    // The same object goes on both lists, so children added while it is open also show in `found`.
    const element = { name, children: [] };
    open.at(-1)!.children.push(name);
    open.push(element);
    found.push(element);
  }
  return found.map(({ name, children }) => [name, children.join(' ')]);
}

test('a remittance holds one debit for each due, in the form that banks read', async () => {
  const payer = db.movements.find(({ sepaId }) => sepaId)!.payUserId;
  const due = { date: '2031-03-05', savingId: '1', seasonId: '2', paymentMethod: 'DOM', paymentStatus: 'PENDING' };
  // Values are in cents: 3333 and 29 become 33.33 and 0.29, and together 33.62. The small one
  // needs its zero filled in, and the `&` must come out escaped.
  for (const [concept, value] of Object.entries({ 'Cuota & seguro': 3333, Camiseta: 29 })) {
    await callAs('adm1', 'POST', `${base}/transaction`, { ...due, concept, value, userId: payer, payUserId: payer });
  }
  const period = { startDate: '2031-03-01', endDate: '2031-03-31', payDate: '2031-04-05' };
  const { answer } = await callAs('adm1', 'POST', `${base}/sepa/create`, { name: 'Marzo', savingId: '1', ...period });

  const headers = { Authorization: tokenOf('adm1') };
  const xml = await (await fetch(`${origin}${base}/sepa/file/${answer.sepa.id}.xml`, { headers })).text();
  const parts = outlineOf(xml).filter(([name]) => name in schema);
  // The six names in `schema` give eight parts, as `DrctDbtTxInf` and `MndtRltdInf` occur once for
  // each of the two debits.
  assert.equal(parts.length, 8);
  for (const [name, children] of parts) assert.equal(children, schema[name], name);

  // Finds only elements that hold plain text, with or without attributes, in document order.
  const textsOf = (name: string) =>
    Array.from(xml.matchAll(new RegExp(`<${name}[^>]*>([^<]*)</${name}>`, 'g')), ([, text]) => text);
  assert.deepEqual(textsOf('InstdAmt'), ['33.33', '0.29']);
  // The sum and the number of debits stand both in the header and in the payment block, so each is
  // expected twice.
  assert.deepEqual(textsOf('CtrlSum'), ['33.62', '33.62']);
  assert.deepEqual(textsOf('NbOfTxs'), ['2', '2']);
  assert.deepEqual(textsOf('Ustrd'), ['Cuota &#38; seguro', 'Camiseta']);
  assert.deepEqual(textsOf('ReqdColltnDt'), ['2031-04-05']);
  assert.equal(new Set(textsOf('EndToEndId')).size, 2);
  assert.deepEqual(textsOf('MmbId'), ['9999']);
  assert.ok(textsOf('Id').includes('ES83000G00000141'));
});
