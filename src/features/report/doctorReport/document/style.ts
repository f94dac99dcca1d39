/** The document's look, on screen and on A4 paper. */
export const DOCUMENT_STYLE = `
@page { size: A4; margin: 14mm; }
* { box-sizing: border-box; -webkit-print-color-adjust: exact; print-color-adjust: exact; }
:root { color-scheme: light; --accent: #0b5c5c; --line: #cfdcdc; --soft: #eef5f5; --muted: #5a6b6b; }
body {
  margin: 24px; color: #1a2626; background: #fff;
  font: 12.5px/1.45 -apple-system, "Segoe UI", Roboto, "Helvetica Neue", Arial, sans-serif;
  overflow-wrap: break-word;
}
h1 { margin: 2px 0 4px; font-size: 20px; line-height: 1.25; }
h2 { margin: 18px 0 6px; font-size: 14.5px; line-height: 1.3; color: var(--accent); break-after: avoid; }
p { margin: 0; }
small { font-size: 11px; color: var(--muted); }

header {
  display: flex; justify-content: space-between; gap: 16px;
  padding-bottom: 10px; margin-bottom: 12px; border-bottom: 2px solid var(--accent);
}
.brand { font-size: 10.5px; font-weight: 700; letter-spacing: 0.12em; text-transform: uppercase; color: var(--accent); }
.meta { color: var(--muted); }
.stamp { flex: none; text-align: right; white-space: nowrap; color: var(--muted); }
.stamp b { color: #1a2626; }

.bar { padding: 7px 10px; margin-bottom: 8px; border: 1px solid var(--line); border-radius: 6px; background: var(--soft); }
.allergies { font-weight: 700; color: #a11a1a; border-color: #efb8b8; background: #fdecec; }

.tiles { display: flex; flex-wrap: wrap; gap: 8px; margin: 12px 0; }
.tile { flex: 1 1 0; min-width: 130px; padding: 8px 10px; border: 1px solid var(--line); border-radius: 8px; background: var(--soft); }
.tile b { display: block; font-size: 20px; line-height: 1.3; }

.safety { padding: 10px 12px; border: 1px solid #e7c67a; border-radius: 8px; background: #fff7e2; }
.safety h2 { margin-top: 0; color: #7a4d00; }
.safety ul { padding-left: 18px; margin: 8px 0 0; }
.safety li { margin-bottom: 6px; }
.safety li small { display: block; }
.high b { color: #a11a1a; }

table { width: 100%; border-collapse: collapse; }
th, td { padding: 5px 7px; border: 1px solid var(--line); text-align: left; vertical-align: top; }
th { font-size: 11px; background: #dfeded; }
tbody tr:nth-child(even) { background: #f6fafa; }
td small { display: block; }
td small.beside { display: inline; }
.number, .dose { white-space: nowrap; }
.medicine { width: 22%; }
.number, .tile b { font-variant-numeric: tabular-nums; }
.empty { padding: 14px; text-align: center; color: var(--muted); }

.badge { display: inline-block; padding: 1px 8px; border-radius: 999px; font-size: 11px; font-weight: 600; white-space: nowrap; }
.badge.success { color: #14532d; background: #d9f2e1; }
.badge.warning { color: #7a4d00; background: #fdecc4; }
.badge.error { color: #a11a1a; background: #fbdcdc; }
.badge.info { color: #12487a; background: #dcebfa; }
.badge.neutral { color: #3f4d4d; background: #e6ecec; }

.disclaimer { padding: 9px 12px; margin-top: 18px; border-left: 4px solid var(--accent); background: var(--soft); break-inside: avoid; }

@media print {
  body { margin: 0; }
  tr, .whole { break-inside: avoid; }
}
`;
