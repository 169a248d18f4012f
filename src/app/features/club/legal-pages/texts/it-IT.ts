import type { LegalTexts } from '../legal-texts';

// prettier-ignore
export const texts: LegalTexts = {
  lang: 'it',
  owner: ['Titolare', 'Nome commerciale', 'Codice fiscale', 'Sede legale', 'E-mail', 'Numero di rilascio', 'Data di rilascio'],
  cookieColumns: ['NOME', 'TIPO', 'PROPRIETARIO', 'FINALITÀ', 'DURATA', 'NOTE'],
  cookies: [
    ['_ga', 'Analisi', 'Google Analytics', 'Distingue i visitatori unici. Si crea alla prima visita con un browser; le visite successive con quel browser contano come dello stesso utente.', '2 anni', 'Persistente'],
    ['_gat', 'Analisi', 'Google Analytics', 'Limita la frequenza della raccolta di dati nei siti molto visitati.', '10 minuti', 'Sessione'],
    ['_gid', 'Analisi', 'Google Analytics', 'Distingue gli utenti.', '24 ore', 'Sessione'],
    ['cookies_acceptance', 'Tecnico', 'Proprio', 'Ricorda che l’utente ha accettato l’informativa sui cookie.', '365 giorni', ''],
    ['lang', 'Tecnico', 'Proprio', 'Conserva la lingua in cui naviga l’utente.', '24 ore', 'Sessione'],
    ['language', 'Tecnico', 'Proprio', 'Indica al server la lingua scelta, così le pagine arrivano già in quella lingua.', '365 giorni', 'Persistente'],
    ['personalization_id', 'Social', 'Twitter', 'Lo usa il plug-in di Twitter per raccogliere informazioni sugli utenti di quel servizio.', '2 anni', 'Persistente'],
    ['pd', 'Social', 'Facebook', 'Lo usa il plug-in di Facebook perché l’utente possa condividere contenuti in quella rete.', '2 anni', 'Persistente'],
  ],
  browsers: ['Chrome', 'Internet Explorer, versione 11', 'Firefox, versione 65.0.1', 'Safari, versione 5.1', 'Opera'],
  pages: {
    legal_notice: {
      heading: 'Condizioni d’uso e note legali',
      html: `
<h2>1. Chi è il titolare</h2>
<p>Come richiede la legge sui servizi in rete, questi sono i dati del titolare di questo sito web e della sua applicazione mobile (di seguito, il «Sito»):</p>
{{owner}}
<h2>2. Oggetto e accettazione</h2>
<p>Il Sito informa sull’attività sportiva del club e permette ai suoi membri di consultare notizie, squadre, partite e calendari, di iscriversi alle attività, di pagare e di ricevere avvisi. <b>Usare il Sito significa accettare queste condizioni.</b> Chi non è d’accordo non deve usarlo.</p>
<p>Iscrizioni e acquisti possono avere condizioni particolari, mostrate prima della conferma, che prevalgono su queste per ciò che regolano.</p>
<h2>3. Account degli utenti</h2>
<p>Alcuni servizi richiedono un account. Chi lo crea si impegna a fornire dati veri e a tenerli aggiornati. <b>La password è personale e non può essere ceduta.</b> Se sospetti che un’altra persona la conosca, cambiala e scrivi a {{clubMail}}.</p>
<p><b>I minori che non possono ancora dare da soli il consenso hanno bisogno di quello di un genitore o tutore legale</b> per avere un account. Le iscrizioni e i pagamenti di un minorenne spettano al suo rappresentante legale.</p>
<h2>4. Regole d’uso</h2>
<p>Chi usa il Sito si impegna a rispettare la legge, la buona fede e la lealtà sportiva. In particolare, <b>è vietato</b>:</p>
<ul>
  <li>pubblicare contenuti illeciti, violenti, discriminatori, offensivi o che costituiscano molestie;</li>
  <li>diffondere immagini o dati di altre persone, soprattutto minori, senza la necessaria autorizzazione;</li>
  <li>fingersi un’altra persona o accedere senza permesso ad account o aree riservate;</li>
  <li>inviare pubblicità non richiesta o raccogliere i dati di altri utenti;</li>
  <li>introdurre programmi dannosi o ostacolare il funzionamento del Sito.</li>
</ul>
<p>{{clubName}} può rimuovere i contenuti e sospendere gli account che violano queste regole.</p>
<h2>5. Contenuti degli utenti</h2>
<p><b>Ogni utente risponde dei testi, delle foto e dei video che pubblica</b> e garantisce di averne il diritto. Conserva i suoi diritti su di essi e autorizza il titolare, gratuitamente e senza esclusiva, a mostrarli nel Sito e nei profili social del club finché restano pubblicati.</p>
<p>Se un contenuto viola i tuoi diritti, scrivi a {{clubMail}} indicando dove si trova e perché va rimosso.</p>
<h2>6. Iscrizioni e pagamenti</h2>
<p>Prezzo, imposte, scadenze e modalità di pagamento sono indicati prima di confermare ogni iscrizione o acquisto. Una richiesta di iscrizione può restare in attesa dell’approvazione del club. Ritiri e rimborsi seguono le condizioni particolari di ogni attività, fatti salvi i diritti che la legge riconosce ai consumatori.</p>
<h2>7. Proprietà intellettuale e industriale</h2>
<p>Gli stemmi, i marchi, i testi, le immagini e i programmi del Sito appartengono al titolare o a terzi. <b>Non possono essere riprodotti, diffusi né modificati senza autorizzazione</b>, salvo nei casi consentiti dalla legge. I link alle pagine pubbliche si possono condividere.</p>
<h2>8. Responsabilità e link</h2>
<p>Il titolare si adopera perché il Sito sia disponibile e le informazioni esatte, ma non può garantire l’assenza di interruzioni o errori. Orari, risultati e classifiche sono informativi: fanno fede quelli pubblicati dall’organizzatore di ogni competizione.</p>
<p>Il titolare non controlla i siti di terzi a cui portano i link e rimuove un link non appena sa effettivamente che porta a un contenuto illecito. Nulla di quanto precede limita una responsabilità che la legge non permette di escludere.</p>
<h2>9. Dati personali e cookie</h2>
<p>Il trattamento dei tuoi dati è spiegato nell’<a href="{{privacy}}">informativa sulla privacy</a>, l’uso dei cookie nell’<a href="{{cookies}}">informativa sui cookie</a>.</p>
<h2>10. Modifiche, legge applicabile e foro competente</h2>
<p>Il titolare può aggiornare queste condizioni. Le modifiche valgono dalla loro pubblicazione e non riguardano le iscrizioni né gli acquisti già confermati.</p>
<p><b>Queste condizioni sono regolate dalla legge del paese in cui ha sede il titolare.</b> Le controversie spettano ai tribunali competenti per legge; i consumatori possono rivolgersi a quelli del loro domicilio.</p>
`,
    },
    privacy: {
      heading: 'Informativa sulla privacy',
      html: `
<p>Questa informativa spiega come {{clubName}} tratta i dati personali di chi usa questo sito web e la sua applicazione mobile, secondo il regolamento (UE) 2016/679 (GDPR) e la legge nazionale sulla protezione dei dati.</p>
<h2>1. Titolare del trattamento</h2>
{{owner}}
<h2>2. Quali dati trattiamo</h2>
<p>Trattiamo i dati che ci fornite tu o il tuo rappresentante legale e quelli che nascono dalla tua attività nel club. Secondo i servizi che usi, possono essere:</p>
<ul>
  <li>dati di identificazione e di contatto, come nome, data di nascita, documento d’identità, fotografia, indirizzo, telefono ed e-mail;</li>
  <li>dati sportivi, come squadra, convocazioni, presenze e risultati;</li>
  <li>le risposte e i documenti delle tue iscrizioni;</li>
  <li>dati bancari e di fatturazione;</li>
  <li>dati sulla salute, quando si registra un infortunio o un’iscrizione li richiede;</li>
  <li>le tue pubblicazioni, i commenti e i messaggi, e i dati tecnici della tua connessione.</li>
</ul>
<p>Ogni modulo indica quali dati sono obbligatori; senza di essi non possiamo evadere la richiesta.</p>
<h2>3. Per cosa e su quale base giuridica</h2>
<ul>
  <li>Gestire il tuo account, le iscrizioni, la partecipazione alle squadre, gli incassi e gli avvisi sull’attività: l’esecuzione del tuo rapporto con il club (articolo 6.1.b del GDPR).</li>
  <li>Rispettare gli obblighi contabili, fiscali e sportivi: un obbligo di legge (articolo 6.1.c).</li>
  <li>Rispondere alle tue domande, pubblicare la tua immagine e inviarti comunicazioni commerciali: il tuo consenso (articolo 6.1.a).</li>
  <li>Seguire gli infortuni e trattare altri dati sulla salute: il tuo consenso esplicito (articolo 9.2.a).</li>
  <li>Mantenere sicuro il servizio e prevenire gli abusi: il nostro legittimo interesse (articolo 6.1.f).</li>
</ul>
<p>Non prendiamo decisioni che ti riguardano basate solo su un trattamento automatizzato.</p>
<h2>4. Minorenni</h2>
<p>Quando un trattamento si basa sul consenso, per i minori che non possono ancora darlo da soli lo dà un genitore o tutore legale, che può anche esercitare i diritti a loro nome.</p>
<h2>5. Per quanto tempo li conserviamo</h2>
<p>Conserviamo i dati finché dura il tuo rapporto con il club o finché ritiri il consenso. Poi restano bloccati per i termini in cui si possono far valere responsabilità legali e infine vengono cancellati.</p>
<h2>6. Chi può riceverli</h2>
<p>Non vendiamo i tuoi dati. Li comunichiamo solo, quando serve, a:</p>
<ul>
  <li>federazioni, organizzatori di competizioni e assicurazioni, per tesseramenti e coperture;</li>
  <li>banche e fornitori di pagamento, per gli incassi;</li>
  <li>amministrazioni pubbliche e tribunali, quando lo richiede la legge;</li>
  <li>fornitori che li trattano per nostro conto, come quelli di hosting e di invio degli avvisi.</li>
</ul>
<p>Ciò che si pubblica nelle pagine aperte del sito è visibile a tutti. Se un fornitore tratta dati fuori dallo Spazio economico europeo, lo fa con le garanzie richieste dal capo V del GDPR.</p>
<h2>7. I tuoi diritti</h2>
<p>Puoi accedere ai tuoi dati, rettificarli, cancellarli, opporti al loro trattamento, limitarlo e chiederne la portabilità. Puoi anche ritirare il consenso in qualsiasi momento, senza che ciò pregiudichi la liceità del trattamento precedente.</p>
<p>Per esercitare questi diritti scrivi a {{clubMail}} o a {{clubAddress}}. È gratuito e rispondiamo entro un mese. Se non sei soddisfatto, puoi presentare un reclamo all’autorità per la protezione dei dati.</p>
<h2>8. Sicurezza, cookie e modifiche</h2>
<p>Proteggiamo i tuoi dati con misure tecniche e organizzative adeguate al rischio. L’uso dei cookie è spiegato nell’<a href="{{cookies}}">informativa sui cookie</a>. Se questa informativa cambia, la nuova versione si pubblica qui.</p>
`,
    },
    cookies: {
      heading: 'Informativa sui cookie',
      html: `
<h2>INFORMAZIONI SUI COOKIE</h2>
<p>I cookie e altre tecniche simili, come gli oggetti locali condivisi, i cookie flash o i pixel, sono strumenti con cui i server web memorizzano e recuperano informazioni sui visitatori e fanno funzionare correttamente il sito.</p>
<p>Grazie a essi il server può ricordare alcuni dati dell’utente, come le preferenze di visualizzazione, il nome e la password o i prodotti che gli interessano.</p>
<h2>COOKIE CHE RICHIEDONO IL CONSENSO E COOKIE ESENTI</h2>
<p>La legge richiede il consenso espresso dell’utente prima che navighi in pagine che usano cookie non indispensabili.</p>
<p>Secondo la direttiva dell’Unione europea, i cookie di analisi, pubblicità e affiliazione richiedono un consenso informato. Sono esenti quelli tecnici e quelli necessari a un servizio richiesto dall’utente.</p>
<h2>TIPI DI COOKIE USATI IN QUESTO SITO</h2>
<h3>SECONDO LA FINALITÀ</h3>
<ul>
  <li><b>Cookie tecnici e funzionali:</b> permettono di navigare nel sito e usarne le opzioni e i servizi.</li>
  <li><b>Cookie di analisi:</b> misurano come si usa il sito per migliorarlo.</li>
</ul>
<h3>SECONDO IL PROPRIETARIO</h3>
<ul>
  <li><b>Cookie propri:</b> inviati da un computer o dominio gestito dall’editore del sito.</li>
  <li><b>Cookie di terzi:</b> inviati da un computer o dominio di un altro soggetto, che tratta i dati ottenuti.</li>
</ul>
<h3>SECONDO LA DURATA DI CONSERVAZIONE</h3>
<ul>
  <li><b>Cookie di sessione:</b> conservano i dati solo durante la visita al sito.</li>
  <li><b>Cookie persistenti:</b> restano sul dispositivo per il tempo fissato dal responsabile, da pochi minuti a diversi anni.</li>
</ul>
<h2>TRATTAMENTO DEI DATI PERSONALI</h2>
<p>{{operatorName}} è responsabile del trattamento dei dati personali dell’utente, secondo il regolamento (UE) 2016/679 del 27 aprile 2016 (GDPR).</p>
<p><b>Finalità del trattamento:</b> quelle indicate per ogni cookie nella tabella di questa pagina.</p>
<p><b>Base giuridica:</b> il consenso dell’utente (articolo 6.1 del GDPR).</p>
<p><b>Durata di conservazione:</b> quella indicata per ogni cookie nella tabella.</p>
<p><b>Comunicazione dei dati:</b> non si comunicano a terzi, salvo tramite i cookie di loro proprietà o per obbligo di legge.</p>
<h3>Diritti dell’utente:</h3>
<p>Ritirare il consenso in qualsiasi momento.</p>
<p>Accedere ai propri dati, rettificarli, trasferirli e cancellarli, limitarne il trattamento e opporvisi.</p>
<p>Presentare un reclamo all’autorità di controllo (<a target="_blank" rel="noopener" href="{{authority}}">{{authority}}</a>) se ritiene che il trattamento violi le norme.</p>
<h3>Contatti per esercitare questi diritti:</h3>
<p>{{operatorName}}, {{operatorAddress}}. E-mail: {{operatorEmail}}</p>
<h2>COOKIE</h2>
{{cookieTable}}
<p>Per sapere come disattivare i cookie di Google Analytics:</p>
<ul>
  <li><a target="_blank" rel="noopener" href="{{analyticsPrivacy}}">Informativa sulla privacy di Google</a></li>
  <li><a target="_blank" rel="noopener" href="{{analyticsOptOut}}">Disattivare Google Analytics</a></li>
</ul>
<h2>COME ELIMINARE I COOKIE NEI BROWSER PIÙ COMUNI</h2>
{{browserTable}}
`,
    },
  },
};
