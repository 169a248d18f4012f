import type { LegalTexts } from '../legal-texts';

// prettier-ignore
export const texts: LegalTexts = {
  lang: 'pt',
  owner: ['Titular', 'Nome comercial', 'NIF', 'Sede social', 'E-mail', 'Número de emissão', 'Data de emissão'],
  cookieColumns: ['NOME', 'TIPO', 'PROPRIEDADE', 'FINALIDADE', 'PRAZO', 'OBSERVAÇÕES'],
  cookies: [
    ['_ga', 'Analítico', 'Google Analytics', 'Distingue os visitantes únicos. É criado na primeira visita com um navegador; as visitas seguintes com esse navegador contam como do mesmo utilizador.', '2 anos', 'Persistente'],
    ['_gat', 'Analítico', 'Google Analytics', 'Limita a frequência da recolha de dados em sites com muito tráfego.', '10 minutos', 'Sessão'],
    ['_gid', 'Analítico', 'Google Analytics', 'Distingue os utilizadores.', '24 horas', 'Sessão'],
    ['cookies_acceptance', 'Técnico', 'Próprio', 'Recorda que o utilizador aceitou a política de cookies.', '365 dias', ''],
    ['lang', 'Técnico', 'Próprio', 'Conserva o idioma em que o utilizador navega.', '24 horas', 'Sessão'],
    ['language', 'Técnico', 'Próprio', 'Indica ao servidor o idioma escolhido, para que as páginas cheguem já nesse idioma.', '365 dias', 'Persistente'],
    ['personalization_id', 'Social', 'Twitter', 'É usado pelo complemento do Twitter para recolher informação sobre os utilizadores desse serviço.', '2 anos', 'Persistente'],
    ['pd', 'Social', 'Facebook', 'É usado pelo complemento do Facebook para que o utilizador possa partilhar conteúdos nessa rede.', '2 anos', 'Persistente'],
  ],
  browsers: ['Chrome', 'Internet Explorer, versão 11', 'Firefox, versão 65.0.1', 'Safari, versão 5.1', 'Opera'],
  pages: {
    legal_notice: {
      heading: 'Condições de utilização e aviso legal',
      html: `
<h2>1. Quem é o titular</h2>
<p>Nos termos da lei dos serviços em linha, estes são os dados do titular deste site e da sua aplicação móvel (a seguir, o «Site»):</p>
{{owner}}
<h2>2. Objeto e aceitação</h2>
<p>O Site informa sobre a atividade desportiva do clube e permite aos seus membros consultar notícias, equipas, jogos e calendários, inscrever-se em atividades, fazer pagamentos e receber avisos. <b>Usar o Site implica aceitar estas condições.</b> Quem não concorda com elas não deve usá-lo.</p>
<p>As inscrições e as compras podem ter condições particulares, que são mostradas antes da confirmação e prevalecem sobre estas no que regulam.</p>
<h2>3. Contas de utilizador</h2>
<p>Alguns serviços exigem uma conta. Quem a cria compromete-se a dar dados verdadeiros e a mantê-los atualizados. <b>A palavra-passe é pessoal e intransmissível.</b> Se suspeita de que outra pessoa a conhece, altere-a e escreva para {{clubMail}}.</p>
<p><b>Os menores que ainda não podem consentir por si precisam do consentimento do pai, da mãe ou do tutor legal</b> para ter uma conta. As inscrições e os pagamentos de um menor cabem ao seu representante legal.</p>
<h2>4. Regras de utilização</h2>
<p>Quem usa o Site obriga-se a respeitar a lei, a boa-fé e o espírito desportivo. Em particular, <b>não é permitido</b>:</p>
<ul>
  <li>Publicar conteúdos ilícitos, violentos, discriminatórios, ofensivos ou que constituam assédio.</li>
  <li>Divulgar imagens ou dados de outras pessoas, sobretudo de menores, sem a autorização necessária.</li>
  <li>Fazer-se passar por outra pessoa ou aceder sem permissão a contas ou áreas reservadas.</li>
  <li>Enviar publicidade não solicitada ou recolher os dados de outros utilizadores.</li>
  <li>Introduzir programas nocivos ou dificultar o funcionamento do Site.</li>
</ul>
<p>{{clubName}} pode retirar os conteúdos e suspender as contas que não cumpram estas regras.</p>
<h2>5. Conteúdos dos utilizadores</h2>
<p><b>Cada utilizador responde pelos textos, fotografias e vídeos que publica</b> e garante que tem direito a fazê-lo. Conserva os seus direitos sobre eles e autoriza o titular, de forma gratuita e não exclusiva, a mostrá-los no Site e nos perfis do clube nas redes sociais enquanto estiverem publicados.</p>
<p>Se um conteúdo violar os seus direitos, escreva para {{clubMail}} e indique onde está e por que deve ser retirado.</p>
<h2>6. Inscrições e pagamentos</h2>
<p>O preço, os impostos, os prazos e as formas de pagamento são indicados antes de confirmar cada inscrição ou compra. Um pedido de inscrição pode ficar pendente de validação pelo clube. As desistências e os reembolsos regem-se pelas condições particulares de cada atividade, sem prejuízo dos direitos que a lei reconhece aos consumidores.</p>
<h2>7. Propriedade intelectual e industrial</h2>
<p>Os emblemas, marcas, textos, imagens e programas do Site pertencem ao seu titular ou a terceiros. <b>Não podem ser reproduzidos, distribuídos nem transformados sem autorização</b>, salvo nos casos que a lei permite. As ligações para as páginas públicas podem ser partilhadas.</p>
<h2>8. Responsabilidade e ligações</h2>
<p>O titular procura que o Site esteja disponível e que a informação seja exata, mas não pode garantir a ausência de interrupções ou erros. Os horários, resultados e classificações são informativos: prevalecem os que o organizador de cada competição publicar.</p>
<p>O titular não controla os sites de terceiros para os quais há ligações e retira uma ligação logo que tenha conhecimento efetivo de que leva a um conteúdo ilícito. Nada do anterior limita a responsabilidade que a lei não permite excluir.</p>
<h2>9. Dados pessoais e cookies</h2>
<p>O tratamento dos seus dados é explicado na <a href="{{privacy}}">política de privacidade</a>, e o uso de cookies, na <a href="{{cookies}}">política de cookies</a>.</p>
<h2>10. Alterações, lei aplicável e jurisdição</h2>
<p>O titular pode atualizar estas condições. As alterações valem desde a sua publicação e não afetam as inscrições nem as compras já confirmadas.</p>
<p><b>Estas condições regem-se pela lei do país em que o titular está estabelecido.</b> Os litígios são da competência dos tribunais que a lei determina; os consumidores podem recorrer aos do seu domicílio.</p>
`,
    },
    privacy: {
      heading: 'Política de privacidade',
      html: `
<p>Esta política explica como {{clubName}} trata os dados pessoais de quem usa este site e a sua aplicação móvel, de acordo com o Regulamento (UE) 2016/679 (RGPD) e a lei nacional de proteção de dados.</p>
<h2>1. Responsável pelo tratamento</h2>
{{owner}}
<h2>2. Que dados tratamos</h2>
<p>Tratamos os dados que nos dá, ou que nos dá o seu representante legal, e os que resultam da sua atividade no clube. Consoante os serviços que usar, podem ser:</p>
<ul>
  <li>Dados de identificação e contacto, como nome, data de nascimento, documento de identificação, fotografia, morada, telefone e e-mail.</li>
  <li>Dados desportivos, como equipa, convocatórias, presenças e resultados.</li>
  <li>As respostas e os documentos das suas inscrições.</li>
  <li>Dados bancários e de faturação.</li>
  <li>Dados de saúde, quando é registada uma lesão ou uma inscrição os pede.</li>
  <li>As suas publicações, comentários e mensagens, e os dados técnicos da sua ligação.</li>
</ul>
<p>Cada formulário indica que dados são obrigatórios; sem eles não podemos atender o pedido.</p>
<h2>3. Para quê e com que base jurídica</h2>
<ul>
  <li>Gerir a sua conta, as suas inscrições, a sua participação nas equipas, as cobranças e os avisos sobre a atividade: a execução da sua relação com o clube (artigo 6.º, n.º 1, alínea b), do RGPD).</li>
  <li>Cumprir as obrigações contabilísticas, fiscais e desportivas: uma obrigação legal (alínea c)).</li>
  <li>Responder às suas perguntas, publicar a sua imagem e enviar-lhe comunicações comerciais: o seu consentimento (alínea a)).</li>
  <li>Acompanhar lesões e tratar outros dados de saúde: o seu consentimento explícito (artigo 9.º, n.º 2, alínea a)).</li>
  <li>Manter a segurança do serviço e prevenir abusos: o nosso interesse legítimo (artigo 6.º, n.º 1, alínea f)).</li>
</ul>
<p>Não tomamos decisões que o afetem baseadas apenas num tratamento automatizado.</p>
<h2>4. Menores de idade</h2>
<p>Quando um tratamento se baseia no consentimento, o dos menores que ainda não o podem dar é prestado pelo pai, pela mãe ou pelo tutor legal, que também pode exercer os direitos em seu nome.</p>
<h2>5. Durante quanto tempo os conservamos</h2>
<p>Conservamos os dados enquanto durar a sua relação com o clube ou até retirar o consentimento. Depois ficam bloqueados durante os prazos em que possam ser exigidas responsabilidades legais e, passados estes, são apagados.</p>
<h2>6. Quem os pode receber</h2>
<p>Não vendemos os seus dados. Só os comunicamos, quando é necessário, a:</p>
<ul>
  <li>Federações, organizadores de competições e seguradoras, para tratar de licenças e seguros.</li>
  <li>Bancos e prestadores de pagamento, para as cobranças.</li>
  <li>Administrações públicas e tribunais, quando a lei o exige.</li>
  <li>Prestadores que os tratam por nossa conta, como os de alojamento e envio de avisos.</li>
</ul>
<p>O que é publicado nas páginas abertas do site pode ser visto por qualquer visitante. Se um prestador tratar dados fora do Espaço Económico Europeu, fá-lo com as garantias que o capítulo V do RGPD exige.</p>
<h2>7. Os seus direitos</h2>
<p>Pode aceder aos seus dados, retificá-los, apagá-los, opor-se ao seu tratamento, limitá-lo e pedir a sua portabilidade. Também pode retirar o consentimento em qualquer momento, sem que isso afete a licitude do tratamento anterior.</p>
<p>Para exercer estes direitos, escreva para {{clubMail}} ou para {{clubAddress}}. É gratuito e respondemos no prazo de um mês. Se não ficar satisfeito, pode reclamar junto da autoridade de proteção de dados.</p>
<h2>8. Segurança, cookies e alterações</h2>
<p>Aplicamos medidas técnicas e organizativas adequadas ao risco para proteger os seus dados. O uso de cookies é explicado na <a href="{{cookies}}">política de cookies</a>. Se esta política mudar, publicamos aqui a nova versão.</p>
`,
    },
    cookies: {
      heading: 'Política de cookies',
      html: `
<h2>INFORMAÇÃO SOBRE COOKIES</h2>
<p>Os cookies e outras técnicas semelhantes, como os objetos locais partilhados, os cookies flash ou os píxeis, são ferramentas com que os servidores web guardam e recuperam informação sobre os visitantes e fazem o site funcionar corretamente.</p>
<p>Graças a eles, o servidor pode recordar alguns dados do utilizador, como as preferências de visualização, o nome e a palavra-passe ou os produtos que lhe interessam.</p>
<h2>COOKIES SUJEITOS A CONSENTIMENTO E COOKIES ISENTOS</h2>
<p>A lei exige o consentimento expresso do utilizador antes de navegar em páginas que usam cookies dispensáveis.</p>
<p>Segundo a diretiva da União Europeia, os cookies de análise, de publicidade e de afiliação precisam de um consentimento informado. Estão isentos os de carácter técnico e os necessários para prestar um serviço pedido pelo utilizador.</p>
<h2>TIPOS DE COOKIES USADOS NESTE SITE</h2>
<h3>SEGUNDO A FINALIDADE</h3>
<ul>
  <li><b>Cookies técnicos e funcionais:</b> permitem navegar no site e usar as suas opções e serviços.</li>
  <li><b>Cookies analíticos:</b> medem como o site é usado, para o melhorar.</li>
</ul>
<h3>SEGUNDO A PROPRIEDADE</h3>
<ul>
  <li><b>Cookies próprios:</b> são enviados de um equipamento ou domínio gerido pelo editor do site.</li>
  <li><b>Cookies de terceiros:</b> são enviados de um equipamento ou domínio de outra entidade, que trata os dados obtidos.</li>
</ul>
<h3>SEGUNDO O PRAZO DE CONSERVAÇÃO</h3>
<ul>
  <li><b>Cookies de sessão:</b> guardam dados só enquanto o utilizador visita o site.</li>
  <li><b>Cookies persistentes:</b> ficam no dispositivo durante o prazo fixado pelo responsável, de alguns minutos a vários anos.</li>
</ul>
<h2>TRATAMENTO DE DADOS PESSOAIS</h2>
<p>{{operatorName}} é responsável pelo tratamento dos dados pessoais do utilizador, de acordo com o Regulamento (UE) 2016/679, de 27 de abril de 2016 (RGPD).</p>
<p><b>Fins do tratamento:</b> os indicados para cada cookie na tabela desta página.</p>
<p><b>Base jurídica:</b> o consentimento do utilizador (artigo 6.º, n.º 1, do RGPD).</p>
<p><b>Prazo de conservação:</b> o indicado para cada cookie na tabela.</p>
<p><b>Comunicação dos dados:</b> não são comunicados a terceiros, salvo através dos cookies que lhes pertencem ou por obrigação legal.</p>
<h3>Direitos do utilizador:</h3>
<p>Retirar o consentimento em qualquer momento.</p>
<p>Aceder aos seus dados, retificá-los, transferi-los e apagá-los, e limitar o seu tratamento ou opor-se a ele.</p>
<p>Apresentar uma reclamação à autoridade de controlo (<a target="_blank" rel="noopener" href="{{authority}}">{{authority}}</a>) se considerar que o tratamento não cumpre as normas.</p>
<h3>Contactos para exercer estes direitos:</h3>
<p>{{operatorName}}, {{operatorAddress}}. E-mail: {{operatorEmail}}</p>
<h2>COOKIES</h2>
{{cookieTable}}
<p>Mais informação para desativar os cookies do Google Analytics:</p>
<ul>
  <li><a target="_blank" rel="noopener" href="{{analyticsPrivacy}}">Política de privacidade da Google</a></li>
  <li><a target="_blank" rel="noopener" href="{{analyticsOptOut}}">Desativar o Google Analytics</a></li>
</ul>
<h2>COMO ELIMINAR OS COOKIES NOS NAVEGADORES MAIS COMUNS</h2>
{{browserTable}}
`,
    },
  },
};
