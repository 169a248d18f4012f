import type { LegalTexts } from '../legal-texts';

// prettier-ignore
export const texts: LegalTexts = {
  lang: 'de',
  owner: ['Betreiber', 'Geschäftsname', 'Steuernummer', 'Anschrift', 'E-Mail', 'Ausstellungsnummer', 'Ausstellungsdatum'],
  cookieColumns: ['NAME', 'ART', 'INHABER', 'ZWECK', 'DAUER', 'ANMERKUNGEN'],
  cookies: [
    ['_ga', 'Analyse', 'Google Analytics', 'Unterscheidet einzelne Besucher. Wird beim ersten Besuch mit einem Browser gesetzt; spätere Besuche mit diesem Browser zählen als derselbe Nutzer.', '2 Jahre', 'Dauerhaft'],
    ['_gat', 'Analyse', 'Google Analytics', 'Begrenzt auf viel besuchten Websites, wie oft Daten erhoben werden.', '10 Minuten', 'Sitzung'],
    ['_gid', 'Analyse', 'Google Analytics', 'Unterscheidet die Nutzer.', '24 Stunden', 'Sitzung'],
    ['cookies_acceptance', 'Technisch', 'Eigen', 'Merkt sich, dass der Nutzer die Cookie-Richtlinie akzeptiert hat.', '365 Tage', ''],
    ['lang', 'Technisch', 'Eigen', 'Behält die Sprache, in der der Nutzer surft.', '24 Stunden', 'Sitzung'],
    ['language', 'Technisch', 'Eigen', 'Teilt dem Server die gewählte Sprache mit, damit die Seiten gleich in dieser Sprache ankommen.', '365 Tage', 'Dauerhaft'],
    ['personalization_id', 'Soziales Netz', 'Twitter', 'Das Twitter-Plug-in sammelt damit Informationen über die Nutzer dieses Dienstes.', '2 Jahre', 'Dauerhaft'],
    ['pd', 'Soziales Netz', 'Facebook', 'Das Facebook-Plug-in ermöglicht damit, Inhalte in diesem Netz zu teilen.', '2 Jahre', 'Dauerhaft'],
  ],
  browsers: ['Chrome', 'Internet Explorer, Version 11', 'Firefox, Version 65.0.1', 'Safari, Version 5.1', 'Opera'],
  pages: {
    legal_notice: {
      heading: 'Nutzungsbedingungen und Impressum',
      html: `
<h2>1. Wer diese Website betreibt</h2>
<p>Nach den gesetzlichen Vorschriften über elektronische Dienste geben wir hier die Daten des Betreibers dieser Website und ihrer App an (im Folgenden „Website“):</p>
{{owner}}
<h2>2. Gegenstand und Annahme</h2>
<p>Die Website informiert über den Sport im Verein. Mitglieder können hier Nachrichten, Teams, Spiele und Kalender einsehen, sich zu Angeboten anmelden, zahlen und Mitteilungen erhalten. <b>Wer die Website nutzt, nimmt diese Bedingungen an.</b> Wer nicht einverstanden ist, darf sie nicht nutzen.</p>
<p>Für Anmeldungen und Käufe können besondere Bedingungen gelten. Sie werden vor der Bestätigung angezeigt und gehen in dem, was sie regeln, diesen Bedingungen vor.</p>
<h2>3. Benutzerkonten</h2>
<p>Einige Dienste erfordern ein Konto. Wer eines anlegt, verpflichtet sich, wahre Angaben zu machen und sie aktuell zu halten. <b>Das Passwort ist persönlich und darf nicht weitergegeben werden.</b> Wenn du vermutest, dass jemand anderes es kennt, ändere es und melde dich bei {{clubMail}}.</p>
<p><b>Kinder, die noch nicht selbst einwilligen können, brauchen für ein Konto die Einwilligung eines Elternteils oder gesetzlichen Vertreters.</b> Anmeldungen und Zahlungen von Minderjährigen sind Sache ihrer gesetzlichen Vertreter.</p>
<h2>4. Regeln für die Nutzung</h2>
<p>Wer die Website nutzt, hält sich an das Gesetz, an Treu und Glauben und an die Fairness des Sports. <b>Insbesondere ist es verboten</b>:</p>
<ul>
  <li>rechtswidrige, gewalttätige, diskriminierende oder beleidigende Inhalte zu veröffentlichen oder andere zu belästigen;</li>
  <li>Bilder oder Daten anderer Personen, vor allem von Kindern, ohne die nötige Erlaubnis zu verbreiten;</li>
  <li>sich als jemand anderes auszugeben oder unbefugt auf Konten oder geschützte Bereiche zuzugreifen;</li>
  <li>unerwünschte Werbung zu verschicken oder Daten anderer Nutzer zu sammeln;</li>
  <li>schädliche Programme einzuschleusen oder den Betrieb der Website zu stören.</li>
</ul>
<p>{{clubName}} kann Inhalte entfernen und Konten sperren, die gegen diese Regeln verstoßen.</p>
<h2>5. Inhalte der Nutzer</h2>
<p><b>Wer Texte, Fotos und Videos veröffentlicht, ist dafür selbst verantwortlich</b> und versichert, dazu berechtigt zu sein. Die Rechte daran bleiben bei den Nutzern. Sie erlauben dem Betreiber unentgeltlich und nicht ausschließlich, die Inhalte auf der Website und in den Profilen des Vereins in sozialen Netzen zu zeigen, solange sie veröffentlicht sind.</p>
<p>Verletzt ein Inhalt deine Rechte, schreibe an {{clubMail}} und gib an, wo er steht und warum er entfernt werden soll.</p>
<h2>6. Anmeldungen und Zahlungen</h2>
<p>Preis, Steuern, Fristen und Zahlungsarten werden vor der Bestätigung jeder Anmeldung und jedes Kaufs angegeben. Eine Anmeldung kann noch von der Bestätigung durch den Verein abhängen. Für Abmeldungen und Erstattungen gelten die Bedingungen des jeweiligen Angebots; die gesetzlichen Rechte der Verbraucher bleiben unberührt.</p>
<h2>7. Urheberrecht und gewerblicher Rechtsschutz</h2>
<p>Wappen, Marken, Texte, Bilder und Programme der Website gehören dem Betreiber oder Dritten. <b>Sie dürfen ohne Erlaubnis weder vervielfältigt noch verbreitet noch verändert werden</b>, außer wo das Gesetz es gestattet. Links auf die öffentlichen Seiten dürfen geteilt werden.</p>
<h2>8. Haftung und Links</h2>
<p>Der Betreiber bemüht sich darum, dass die Website erreichbar und ihre Information richtig ist, kann aber Unterbrechungen und Fehler nicht ausschließen. Spielzeiten, Ergebnisse und Tabellen dienen der Information: Maßgeblich ist, was der Veranstalter des jeweiligen Wettbewerbs veröffentlicht.</p>
<p>Der Betreiber hat keinen Einfluss auf verlinkte fremde Websites und entfernt einen Link, sobald er tatsächlich weiß, dass er zu rechtswidrigen Inhalten führt. Eine Haftung, die das Gesetz nicht auszuschließen erlaubt, bleibt unberührt.</p>
<h2>9. Personenbezogene Daten und Cookies</h2>
<p>Wie wir deine Daten verarbeiten, steht in der <a href="{{privacy}}">Datenschutzerklärung</a>, wie wir Cookies einsetzen, in der <a href="{{cookies}}">Cookie-Richtlinie</a>.</p>
<h2>10. Änderungen, anwendbares Recht und Gerichtsstand</h2>
<p>Der Betreiber kann diese Bedingungen ändern. Änderungen gelten ab ihrer Veröffentlichung und berühren bereits bestätigte Anmeldungen und Käufe nicht.</p>
<p><b>Es gilt das Recht des Landes, in dem der Betreiber seinen Sitz hat.</b> Für Streitigkeiten sind die gesetzlich bestimmten Gerichte zuständig; Verbraucher können sich an die Gerichte ihres Wohnorts wenden.</p>
`,
    },
    privacy: {
      heading: 'Datenschutzerklärung',
      html: `
<p>Diese Erklärung beschreibt, wie {{clubName}} die personenbezogenen Daten der Nutzer dieser Website und ihrer App verarbeitet, gemäß der Verordnung (EU) 2016/679 (DSGVO) und den nationalen Datenschutzgesetzen.</p>
<h2>1. Verantwortlicher</h2>
{{owner}}
<h2>2. Welche Daten wir verarbeiten</h2>
<p>Wir verarbeiten die Daten, die du oder deine gesetzlichen Vertreter uns geben, und die, die bei deiner Teilnahme am Vereinsleben entstehen. Je nach den Diensten, die du nutzt, sind das:</p>
<ul>
  <li>Daten zur Person und zum Kontakt, wie Name, Geburtsdatum, Ausweis, Foto, Adresse, Telefonnummer und E-Mail-Adresse;</li>
  <li>sportliche Daten, wie Team, Aufstellungen, Anwesenheit und Ergebnisse;</li>
  <li>die Antworten und Unterlagen zu deinen Anmeldungen;</li>
  <li>Bank- und Rechnungsdaten;</li>
  <li>Gesundheitsdaten, wenn eine Verletzung erfasst wird oder eine Anmeldung danach fragt;</li>
  <li>deine Beiträge, Kommentare und Nachrichten sowie die technischen Daten deiner Verbindung.</li>
</ul>
<p>Jedes Formular gibt an, welche Daten Pflicht sind; ohne sie können wir die Anfrage nicht bearbeiten.</p>
<h2>3. Wozu und auf welcher Rechtsgrundlage</h2>
<ul>
  <li>Um dein Konto, deine Anmeldungen, deine Teilnahme in den Teams, die Zahlungen und die Mitteilungen zu verwalten: Durchführung deines Verhältnisses zum Verein (Artikel 6 Absatz 1 Buchstabe b DSGVO).</li>
  <li>Um Pflichten der Buchführung, des Steuerrechts und des Sports zu erfüllen: rechtliche Verpflichtung (Buchstabe c).</li>
  <li>Um deine Fragen zu beantworten, dein Bild zu veröffentlichen und dir Werbung zu schicken: deine Einwilligung (Buchstabe a).</li>
  <li>Um Verletzungen zu begleiten und andere Gesundheitsdaten zu verarbeiten: deine ausdrückliche Einwilligung (Artikel 9 Absatz 2 Buchstabe a).</li>
  <li>Um den Dienst sicher zu halten und Missbrauch zu verhindern: unser berechtigtes Interesse (Artikel 6 Absatz 1 Buchstabe f).</li>
</ul>
<p>Wir treffen keine Entscheidungen über dich, die allein auf automatisierter Verarbeitung beruhen.</p>
<h2>4. Minderjährige</h2>
<p>Beruht eine Verarbeitung auf einer Einwilligung, so erteilt sie für Kinder, die das noch nicht selbst können, ein Elternteil oder gesetzlicher Vertreter, der auch ihre Rechte in ihrem Namen ausüben kann.</p>
<h2>5. Wie lange wir sie aufbewahren</h2>
<p>Wir bewahren die Daten auf, solange dein Verhältnis zum Verein besteht oder bis du deine Einwilligung widerrufst. Danach werden sie gesperrt, solange rechtliche Ansprüche geltend gemacht werden können, und dann gelöscht.</p>
<h2>6. Wer sie erhalten kann</h2>
<p>Wir verkaufen deine Daten nicht. Wir geben sie nur weiter, wenn es nötig ist, und zwar an:</p>
<ul>
  <li>Verbände, Veranstalter von Wettbewerben und Versicherungen, für Spielberechtigungen und Versicherungsschutz;</li>
  <li>Banken und Zahlungsdienste, um Zahlungen einzuziehen;</li>
  <li>Behörden und Gerichte, wenn das Gesetz es verlangt;</li>
  <li>Dienstleister, die sie in unserem Auftrag verarbeiten, etwa für Hosting und den Versand von Mitteilungen.</li>
</ul>
<p>Was auf den offenen Seiten steht, kann jeder Besucher sehen. Verarbeitet ein Dienstleister Daten außerhalb des Europäischen Wirtschaftsraums, so mit den Garantien, die Kapitel V der DSGVO verlangt.</p>
<h2>7. Deine Rechte</h2>
<p>Du kannst Auskunft über deine Daten erhalten, sie berichtigen oder löschen lassen, ihrer Verarbeitung widersprechen, sie einschränken und die Übertragung deiner Daten verlangen. Du kannst deine Einwilligung auch jederzeit widerrufen; die bisherige Verarbeitung bleibt rechtmäßig.</p>
<p>Schreibe dazu an {{clubMail}} oder an {{clubAddress}}. Das ist kostenlos, und wir antworten innerhalb eines Monats. Bist du nicht einverstanden, kannst du dich bei der Datenschutzaufsichtsbehörde beschweren.</p>
<h2>8. Sicherheit, Cookies und Änderungen</h2>
<p>Wir schützen deine Daten mit technischen und organisatorischen Maßnahmen, die dem Risiko angemessen sind. Wie wir Cookies einsetzen, steht in der <a href="{{cookies}}">Cookie-Richtlinie</a>. Ändert sich diese Erklärung, veröffentlichen wir hier die neue Fassung.</p>
`,
    },
    cookies: {
      heading: 'Cookie-Richtlinie',
      html: `
<h2>WAS COOKIES SIND</h2>
<p>Cookies und ähnliche Techniken, wie lokale gemeinsame Objekte, Flash-Cookies oder Pixel, sind Werkzeuge, mit denen Webserver Informationen über ihre Besucher speichern und abrufen und dafür sorgen, dass die Website richtig funktioniert.</p>
<p>Der Server kann sich damit einige Daten der Nutzer merken, etwa Anzeigeeinstellungen, Name und Passwort oder Produkte, die sie interessieren.</p>
<h2>COOKIES MIT UND OHNE EINWILLIGUNG</h2>
<p>Das Gesetz verlangt die ausdrückliche Einwilligung der Nutzer, bevor sie Seiten mit Cookies besuchen, die nicht unbedingt nötig sind.</p>
<p>Nach der Richtlinie der Europäischen Union brauchen Cookies für Analyse, Werbung und Partnerprogramme eine informierte Einwilligung. Ausgenommen sind technische Cookies und solche, die für einen gewünschten Dienst nötig sind.</p>
<h2>ARTEN VON COOKIES AUF DIESER WEBSITE</h2>
<h3>NACH DEM ZWECK</h3>
<ul>
  <li><b>Technische und funktionale Cookies:</b> Mit ihnen lässt sich die Website mit ihren Funktionen und Diensten nutzen.</li>
  <li><b>Analyse-Cookies:</b> Sie messen, wie die Website genutzt wird, um sie zu verbessern.</li>
</ul>
<h3>NACH DEM INHABER</h3>
<ul>
  <li><b>Eigene Cookies:</b> Sie kommen von einem Rechner oder einer Domain des Betreibers der Website.</li>
  <li><b>Cookies Dritter:</b> Sie kommen von einem Rechner oder einer Domain eines anderen, der die gewonnenen Daten verarbeitet.</li>
</ul>
<h3>NACH DER SPEICHERDAUER</h3>
<ul>
  <li><b>Sitzungs-Cookies:</b> Sie speichern Daten nur, solange der Nutzer die Website besucht.</li>
  <li><b>Dauerhafte Cookies:</b> Sie bleiben so lange auf dem Gerät, wie ihr Inhaber es festlegt, von wenigen Minuten bis zu mehreren Jahren.</li>
</ul>
<h2>VERARBEITUNG PERSONENBEZOGENER DATEN</h2>
<p>{{operatorName}} ist für die Verarbeitung der personenbezogenen Daten der Nutzer verantwortlich, gemäß der Verordnung (EU) 2016/679 vom 27. April 2016 (DSGVO).</p>
<p><b>Zwecke der Verarbeitung:</b> die in der Tabelle auf dieser Seite für jedes Cookie angegebenen.</p>
<p><b>Rechtsgrundlage:</b> die Einwilligung der Nutzer (Artikel 6 Absatz 1 DSGVO).</p>
<p><b>Speicherdauer:</b> die in der Tabelle für jedes Cookie angegebene.</p>
<p><b>Weitergabe:</b> Die Daten gehen nicht an Dritte, außer durch deren eigene Cookies oder aufgrund einer gesetzlichen Pflicht.</p>
<h3>Rechte der Nutzer:</h3>
<p>Die Einwilligung jederzeit zu widerrufen.</p>
<p>Auskunft, Berichtigung, Übertragung und Löschung ihrer Daten sowie die Einschränkung der Verarbeitung und der Widerspruch dagegen.</p>
<p>Beschwerde bei der Aufsichtsbehörde (<a target="_blank" rel="noopener" href="{{authority}}">{{authority}}</a>), wenn sie meinen, dass die Verarbeitung gegen die Vorschriften verstößt.</p>
<h3>Kontakt, um diese Rechte auszuüben:</h3>
<p>{{operatorName}}, {{operatorAddress}}. E-Mail: {{operatorEmail}}</p>
<h2>COOKIES</h2>
{{cookieTable}}
<p>So lassen sich die Cookies von Google Analytics abschalten:</p>
<ul>
  <li><a target="_blank" rel="noopener" href="{{analyticsPrivacy}}">Datenschutzerklärung von Google</a></li>
  <li><a target="_blank" rel="noopener" href="{{analyticsOptOut}}">Google Analytics deaktivieren</a></li>
</ul>
<h2>COOKIES IN DEN GÄNGIGEN BROWSERN LÖSCHEN</h2>
{{browserTable}}
`,
    },
  },
};
