import type { LegalTexts } from '../legal-texts';

// prettier-ignore
export const texts: LegalTexts = {
  lang: 'gl',
  owner: ['Titular', 'Nome comercial', 'NIF', 'Domicilio social', 'Correo electrónico', 'Número de expedición', 'Data de expedición'],
  cookieColumns: ['NOME', 'TIPO', 'PROPIEDADE', 'FINALIDADE', 'PRAZO', 'OBSERVACIÓNS'],
  cookies: [
    ['_ga', 'Analítica', 'Google Analytics', 'Distingue os visitantes únicos. Créase na primeira visita cun navegador; as seguintes visitas con ese navegador contan como do mesmo usuario.', '2 anos', 'Persistente'],
    ['_gat', 'Analítica', 'Google Analytics', 'Limita a frecuencia das solicitudes de recollida de datos nos sitios con moito tráfico.', '10 minutos', 'Sesión'],
    ['_gid', 'Analítica', 'Google Analytics', 'Distingue os usuarios.', '24 horas', 'Sesión'],
    ['cookies_acceptance', 'Técnica', 'Propia', 'Lembra que o usuario aceptou a política de cookies.', '365 días', ''],
    ['lang', 'Técnica', 'Propia', 'Conserva o idioma no que navega o usuario.', '24 horas', 'Sesión'],
    ['language', 'Técnica', 'Propia', 'Indícalle ao servidor o idioma escollido, para que as páxinas cheguen xa nese idioma.', '365 días', 'Persistente'],
    ['personalization_id', 'Social', 'Twitter', 'Úsaa o complemento de Twitter para recompilar información sobre os usuarios dese servizo.', '2 anos', 'Persistente'],
    ['pd', 'Social', 'Facebook', 'Úsaa o complemento de Facebook para que o usuario poida compartir contidos nesa rede.', '2 anos', 'Persistente'],
  ],
  browsers: ['Chrome', 'Internet Explorer. Versión 11', 'Firefox. Versión 65.0.1', 'Safari. Versión 5.1', 'Opera'],
  pages: {
    legal_notice: {
      heading: 'Condicións de uso e aviso legal',
      html: `
<h2>1. Quen é o titular</h2>
<p>En cumprimento do artigo 10 da Lei 34/2002, do 11 de xullo, de servizos da sociedade da información e de comercio electrónico, estes son os datos do titular deste sitio web e da súa aplicación móbil (en diante, o «Sitio»):</p>
{{owner}}
<h2>2. Obxecto e aceptación</h2>
<p>O Sitio informa sobre a actividade deportiva do club e permite aos seus membros consultar novas, equipos, partidos e calendarios, inscribirse en actividades, realizar pagamentos e recibir avisos. <b>Usar o Sitio supón aceptar estas condicións.</b> Se non estás de acordo con elas, non debes utilizalo.</p>
<p>As inscricións e as compras poden ter condicións particulares, que se amosan antes de confirmalas e prevalecen sobre estas no que regulen.</p>
<h2>3. Contas de usuario</h2>
<p>Algúns servizos requiren unha conta. Quen a crea comprométese a facilitar datos veraces e a mantelos ao día. <b>O contrasinal é persoal e intransferible.</b> Se sospeitas que outra persoa o coñece, cámbiao e comunícao a {{clubMail}}.</p>
<p><b>Os menores de catorce anos necesitan o consentimento do pai, da nai ou do titor legal</b> para teren unha conta. As inscricións e os pagamentos dun menor de idade corresponden ao seu representante legal.</p>
<h2>4. Normas de uso</h2>
<p>Quen usa o Sitio obrígase a facelo conforme á lei, á boa fe e ao respecto propio do deporte. En particular, <b>non está permitido</b>:</p>
<ul>
  <li>Publicar contidos ilícitos, violentos, discriminatorios, ofensivos ou que supoñan acoso.</li>
  <li>Difundir imaxes ou datos doutras persoas, en especial de menores, sen a autorización necesaria.</li>
  <li>Suplantar outra persoa ou acceder a contas ou zonas restrinxidas sen permiso.</li>
  <li>Enviar publicidade non solicitada ou recompilar os datos doutros usuarios.</li>
  <li>Introducir programas daniños ou entorpecer o funcionamento do Sitio.</li>
</ul>
<p>{{clubName}} pode retirar os contidos e suspender as contas que incumpran estas normas.</p>
<h2>5. Contidos dos usuarios</h2>
<p><b>Cada usuario responde dos textos, fotografías e vídeos que publica</b> e garante que ten dereito a facelo. Conserva os seus dereitos sobre eles e autoriza o titular, de forma gratuíta e non exclusiva, a mostralos no Sitio e nos perfís do club nas redes sociais mentres sigan publicados.</p>
<p>Se un contido vulnera os teus dereitos, escribe a {{clubMail}} e indica onde está e por que debe retirarse.</p>
<h2>6. Inscricións e pagamentos</h2>
<p>O prezo, os impostos, os prazos e as formas de pagamento indícanse antes de confirmar cada inscrición ou compra. Unha solicitude de inscrición pode quedar pendente de que o club a valide. As baixas e as devolucións réxense polas condicións particulares de cada actividade, sen prexuízo dos dereitos que a lei recoñece aos consumidores.</p>
<h2>7. Propiedade intelectual e industrial</h2>
<p>Os escudos, marcas, textos, imaxes e programas do Sitio pertencen ao seu titular ou a terceiros. <b>Non poden reproducirse, distribuírse nin transformarse sen autorización</b>, agás nos casos que permite a lei. Si poden compartirse ligazóns ás páxinas públicas.</p>
<h2>8. Responsabilidade e ligazóns</h2>
<p>O titular procura que o Sitio estea dispoñible e que a súa información sexa exacta, pero non pode garantir a ausencia de interrupcións ou erros. Os horarios, resultados e clasificacións son informativos: prevalecen os que publique o organizador de cada competición.</p>
<p>O titular non controla os sitios de terceiros aos que se enlaza, e retirará a ligazón en canto teña coñecemento efectivo de que conduce a un contido ilícito. Nada do anterior limita a responsabilidade que a lei non permite excluír.</p>
<h2>9. Datos persoais e cookies</h2>
<p>O tratamento dos teus datos explícase na <a href="{{privacy}}">política de privacidade</a>, e o uso de cookies, na <a href="{{cookies}}">política de cookies</a>.</p>
<h2>10. Cambios, lei aplicable e xurisdición</h2>
<p>O titular pode actualizar estas condicións. Os cambios rexen desde a súa publicación e non afectan as inscricións nin as compras xa confirmadas.</p>
<p><b>Estas condicións réxense pola lei española.</b> As controversias someteranse aos xulgados e tribunais que correspondan segundo a lei; se es consumidor, podes acudir aos do teu domicilio.</p>
`,
    },
    privacy: {
      heading: 'Política de privacidade',
      html: `
<p>Esta política explica como trata {{clubName}} os datos persoais de quen usa este sitio web e a súa aplicación móbil, de acordo co Regulamento (UE) 2016/679 (RXPD) e a Lei orgánica 3/2018, do 5 de decembro, de protección de datos persoais e garantía dos dereitos dixitais.</p>
<h2>1. Responsable do tratamento</h2>
{{owner}}
<h2>2. Que datos tratamos</h2>
<p>Tratamos os datos que nos facilitas ti ou o teu representante legal e os que xera a túa actividade no club. Segundo os servizos que uses, poden ser:</p>
<ul>
  <li>Datos de identificación e contacto, como o nome, a data de nacemento, o documento de identidade, a fotografía, o enderezo, o teléfono e o correo electrónico.</li>
  <li>Datos deportivos, como o equipo, as convocatorias, a asistencia e os resultados.</li>
  <li>As respostas e os documentos das túas inscricións.</li>
  <li>Datos bancarios e de facturación.</li>
  <li>Datos de saúde, cando se rexistra unha lesión ou unha inscrición os solicita.</li>
  <li>As túas publicacións, comentarios e mensaxes, e os datos técnicos da túa conexión.</li>
</ul>
<p>Cada formulario indica que datos son obrigatorios; sen eles non podemos atender a solicitude.</p>
<h2>3. Para que e con que base xurídica</h2>
<ul>
  <li>Xestionar a túa conta, as túas inscricións, a túa participación nos equipos, os cobramentos e os avisos sobre a actividade: a execución da túa relación co club (artigo 6.1.b do RXPD).</li>
  <li>Cumprir as obrigas contables, fiscais e deportivas: unha obriga legal (artigo 6.1.c).</li>
  <li>Responder ás túas consultas, publicar a túa imaxe e enviarche comunicacións comerciais: o teu consentimento (artigo 6.1.a).</li>
  <li>Facer o seguimento de lesións e tratar outros datos de saúde: o teu consentimento explícito (artigo 9.2.a).</li>
  <li>Manter a seguridade do servizo e previr abusos: o noso interese lexítimo (artigo 6.1.f).</li>
</ul>
<p>Non tomamos decisións que che afecten baseadas unicamente nun tratamento automatizado.</p>
<h2>4. Menores de idade</h2>
<p>Cando un tratamento se basea no consentimento, o dos menores de catorce anos debe prestalo o pai, a nai ou o titor legal, que tamén pode exercer os dereitos no seu nome.</p>
<h2>5. Canto tempo os conservamos</h2>
<p>Conservamos os datos mentres dure a túa relación co club ou ata que retires o consentimento. Despois quedan bloqueados durante os prazos en que poidan esixirse responsabilidades legais e, pasados estes, suprímense.</p>
<h2>6. Quen pode recibilos</h2>
<p>Non vendemos os teus datos. Só os comunicamos, cando é necesario, a:</p>
<ul>
  <li>Federacións, organizadores de competicións e aseguradoras, para tramitar licenzas e seguros.</li>
  <li>Bancos e provedores de pagamento, para xestionar os cobramentos.</li>
  <li>Administracións públicas e tribunais, cando o esixe a lei.</li>
  <li>Provedores que os tratan pola nosa conta, como os de aloxamento e envío de avisos.</li>
</ul>
<p>O que se publica nas páxinas abertas do sitio pode velo calquera visitante. Se un provedor trata datos fóra do Espazo Económico Europeo, farao coas garantías que esixe o capítulo V do RXPD.</p>
<h2>7. Os teus dereitos</h2>
<p>Podes acceder aos teus datos, rectificalos, suprimilos, opoñerte ao seu tratamento, limitalo e pedir a súa portabilidade. Tamén podes retirar o consentimento en calquera momento, sen que iso afecte a licitude do tratamento anterior.</p>
<p>Para exercer estes dereitos, escribe a {{clubMail}} ou a {{clubAddress}}. É de balde e responderémosche no prazo dun mes. Se non quedas conforme, podes reclamar ante a Axencia Española de Protección de Datos.</p>
<h2>8. Seguridade, cookies e cambios</h2>
<p>Aplicamos medidas técnicas e organizativas adecuadas ao risco para protexer os teus datos. O uso de cookies explícase na <a href="{{cookies}}">política de cookies</a>. Se esta política cambia, publicaremos aquí a nova versión.</p>
`,
    },
    cookies: {
      heading: 'Política de cookies',
      html: `
<h2>INFORMACIÓN SOBRE COOKIES</h2>
<p>As cookies e outras técnicas similares, como os obxectos locais compartidos, as cookies flash ou os píxeles, son ferramentas coas que os servidores web almacenan e recuperan información sobre os seus visitantes e fan que o sitio funcione correctamente.</p>
<p>Grazas a elas, o servidor pode lembrar algúns datos do usuario, como as súas preferencias de visualización, o seu nome e contrasinal ou os produtos que lle interesan.</p>
<h2>COOKIES AFECTADAS POLA NORMATIVA E COOKIES EXCEPTUADAS</h2>
<p>A Lei 34/2002, de servizos da sociedade da información e de comercio electrónico (LSSICE), modificada polo Real decreto 13/2012, esixe o consentimento expreso do usuario antes de que navegue por páxinas que usan cookies prescindibles.</p>
<p>Segundo a directiva da Unión Europea, as cookies de analítica, de publicidade e de afiliación requiren un consentimento informado. Quedan exceptuadas as de carácter técnico e as necesarias para prestar un servizo que o usuario solicitase.</p>
<h2>TIPOS DE COOKIES UTILIZADAS NESTE SITIO WEB</h2>
<h3>SEGUNDO A FINALIDADE</h3>
<ul>
  <li><b>Cookies técnicas e funcionais:</b> permiten navegar polo sitio e usar as súas opcións e servizos.</li>
  <li><b>Cookies analíticas:</b> permiten medir e analizar como se usa o sitio co fin de melloralo.</li>
</ul>
<h3>SEGUNDO A PROPIEDADE</h3>
<ul>
  <li><b>Cookies propias:</b> envíanse desde un equipo ou dominio xestionado polo editor do sitio.</li>
  <li><b>Cookies de terceiros:</b> envíanse desde un equipo ou dominio doutra entidade, que trata os datos obtidos.</li>
</ul>
<h3>SEGUNDO O PRAZO DE CONSERVACIÓN</h3>
<ul>
  <li><b>Cookies de sesión:</b> gardan datos só mentres o usuario visita o sitio.</li>
  <li><b>Cookies persistentes:</b> permanecen no dispositivo durante o prazo que fixa o seu responsable, desde uns minutos ata varios anos.</li>
</ul>
<h2>TRATAMENTO DE DATOS PERSOAIS</h2>
<p>{{operatorName}} é o responsable do tratamento dos datos persoais do interesado, que se tratarán de acordo co Regulamento (UE) 2016/679, do 27 de abril de 2016 (RXPD).</p>
<p><b>Fins do tratamento:</b> os que se indican para cada cookie na táboa desta páxina.</p>
<p><b>Base xurídica:</b> o consentimento do interesado (artigo 6.1 do RXPD).</p>
<p><b>Prazo de conservación:</b> o que se indica para cada cookie na táboa.</p>
<p><b>Comunicación dos datos:</b> non se comunican a terceiros, agás a través das cookies da súa propiedade ou por obriga legal.</p>
<h3>Dereitos que asisten ao interesado:</h3>
<p>Dereito a retirar o consentimento en calquera momento.</p>
<p>Dereito de acceso, rectificación, portabilidade e supresión dos seus datos, e de limitación ou oposición ao seu tratamento.</p>
<p>Dereito a presentar unha reclamación ante a autoridade de control (<a target="_blank" rel="noopener" href="{{authority}}">{{authority}}</a>) se considera que o tratamento non se axusta á normativa.</p>
<h3>Datos de contacto para exercer os seus dereitos:</h3>
<p>{{operatorName}}, {{operatorAddress}}. Correo electrónico: {{operatorEmail}}</p>
<h2>COOKIES</h2>
{{cookieTable}}
<p>Máis información para desactivar as cookies de Google Analytics:</p>
<ul>
  <li><a target="_blank" rel="noopener" href="{{analyticsPrivacy}}">Política de privacidade de Google</a></li>
  <li><a target="_blank" rel="noopener" href="{{analyticsOptOut}}">Exclusión de Google Analytics</a></li>
</ul>
<h2>COMO ELIMINAR AS COOKIES DOS NAVEGADORES MÁIS COMÚNS</h2>
{{browserTable}}
`,
    },
  },
};
