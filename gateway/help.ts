const guides = ['QuivaCRM', 'FelganQuivaCM', 'PexraQuivaCRM', 'OstrelQuivaCRM'].flatMap(name => [
  `Tarvik${name}UserGuide.pdf`,
  `Tarvik${name}UserGuideiOS.pdf`,
]);

/** The least that a reader takes for a document: one page with one line. */
const pdf = (line: string) => `%PDF-1.4
1 0 obj <</Type /Catalog /Pages 2 0 R>> endobj
2 0 obj <</Type /Pages /Kids [3 0 R] /Count 1>> endobj
3 0 obj <</Type /Page /Parent 2 0 R /MediaBox [0 0 360 200] /Contents 4 0 R
/Resources <</Font <</F <</Type /Font /Subtype /Type1 /BaseFont /Helvetica>>>>>>>> endobj
4 0 obj <</Length ${line.length + 33}>> stream
BT /F 12 Tf 20 150 Td (${line}) Tj ET
endstream endobj
trailer <</Root 1 0 R>>`;

/** The user guide at a path, if there is one: each edition has its own, and phones with iOS another. */
export function findGuide(path: string): Response | undefined {
  const name = guides.find(guide => path.endsWith(`/help/${guide}`));
  return name ? new Response(pdf(name), { headers: { 'Content-Type': 'application/pdf' } }) : undefined;
}
