#!/usr/bin/env node
// When the game no longer says a text, its Thai goes, too: whoever translates reads only what players read. A text of th.json is
// said when code or a document holds it: whole, in capitals made from an id ("max_hp" gives MAX HP), or within a longer text that
// has no Thai of its own. What a page brings along in both languages needs no entry.
'use strict';
const fs = require('fs');
const path = require('path');
const documents = require('./documents');

const CODE = path.join(__dirname, '../src'),
  CATALOGUE = 'localization/th.json',
  LONGEST_PHRASE = 140; // as in base/ui_translation.cpp
const LITERAL = /(\bboth\(\s*)?"((?:\\.|[^"\\\n])*)"/g;

function unescaped(text) {
  try {
    return JSON.parse(`"${text}"`);
  } catch {
    return text; // an escape that only C++ knows
  }
}

function inCode(file) {
  const code = fs.readFileSync(file, 'utf8')
    .replace(/(^|\s)\/\/.*$/gm, '')
    .replace(/'(?:\\.|[^'\\\n])'/g, '')
    .replace(/"\s*\n\s*"/g, ''); // two literals that are one
  return [...code.matchAll(LITERAL)].filter(([, both]) => !both).map(([, , text]) => unescaped(text));
}

function inDocument(value) {
  if (typeof value === 'string') return [value];
  return value && typeof value === 'object' ? Object.entries(value).flatMap(([key, part]) => [key, ...inDocument(part)]) : [];
}

const thai = documents.load(CATALOGUE).messages,
  code = fs.readdirSync(CODE, { recursive: true }).filter((name) => /\.(h|cpp)$/.test(name)),
  said = new Set([
    ...code.flatMap((name) => inCode(path.join(CODE, name))),
    ...documents.names().filter((name) => name !== CATALOGUE).flatMap((name) => inDocument(documents.load(name))),
  ]),
  raised = new Set([...said].filter((text) => /^[a-z_]+$/.test(text)).map((id) => id.replaceAll('_', ' ').toUpperCase())),
  others = [...said].filter((text) => !(text in thai)).join('\n');

function isPhrase(text) {
  const words = text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
  return text.length <= LONGEST_PHRASE && !text.includes('\n') && new RegExp(`(?<!\\w)${words}(?!\\w)`).test(others);
}

for (const text of Object.keys(thai)) {
  if (said.has(text) || raised.has(text) || isPhrase(text)) continue;
  console.error(`th.json: nothing says ${JSON.stringify(text)} any more`);
  process.exitCode = 1;
}
