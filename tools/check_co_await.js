#!/usr/bin/env node
// Finds co_await in places where some compilers crash. It stands alone, as `co_await f(named);` or
// `auto v = co_await f(named);`: never in a condition, a call or a longer expression, and without braces or lambdas in
// its arguments.
'use strict';
const fs = require('fs');
const path = require('path');

// What is left of a sound statement without the arguments: `auto v = co_await client.post`
const ALONE = /^(?:(?:[\w:<>,&*\s]+\s)?[\w.>[\]-]+\s*=\s*)?co_await\s+[\w.:<>\s-]+$/;
const ARGUMENTS = /\((?:[^(){}]|\((?:[^(){}]|\([^(){}]*\))*\))*\)/g;

// Comments and texts blanked out, lines kept.
const bare = (source) => source.replace(/\/\/[^\n]*|\/\*[\s\S]*?\*\/|"(?:\\.|[^"\\\n])*"|'(?:\\.|[^'\\\n])*'/g, (s) => (s[0] === '/' ? s.replace(/[^\n]/g, ' ') : `"${' '.repeat(s.length - 2)}"`));

// The statement that holds a place, without `if (…)`, `for (…)` or `else` before it. Null within a call or condition.
function statementAround(code, at) {
  let from = at, depth = 0;
  for (; from > 0 && (depth || !';{}'.includes(code[from - 1])); from--) {
    if (')]'.includes(code[from - 1])) depth++;
    if ('(['.includes(code[from - 1]) && --depth < 0) return null;
  }
  let end = at;
  for (depth = 0; end < code.length && (depth || code[end] !== ';'); end++) {
    if ('({['.includes(code[end])) depth++;
    if (')}]'.includes(code[end])) depth--;
  }
  const heads = /^\s*(?:else\b|do\b|(?:if|while|for)\s*(?:constexpr\s*)?\((?:[^()]|\((?:[^()]|\([^()]*\))*\))*\))/;
  let text = code.slice(from, end);
  while (heads.test(text)) text = text.replace(heads, '');
  return text.trim();
}

function breaches(source) {
  const code = bare(source), lines = [];
  for (const { index } of code.matchAll(/\bco_await\b/g)) {
    if (/operator\s*$/.test(code.slice(0, index))) continue;
    const statement = statementAround(code, index);
    const sound = statement && ALONE.test(statement.replace(ARGUMENTS, ''));
    if (!sound) lines.push(code.slice(0, index).split('\n').length);
  }
  return lines;
}

function* sources(folder) {
  for (const entry of fs.readdirSync(folder, { withFileTypes: true })) {
    const file = path.join(folder, entry.name);
    if (entry.isDirectory()) yield* sources(file);
    else if (/\.(cpp|h)$/.test(file)) yield file;
  }
}

// The check checks itself first: it must know these apart.
const GOOD = ['co_await f(a);', 'auto v = co_await f(a, b[1]);', 'if (x) co_await g();', 'for (int i = 0; i < 3; i++) co_await next_frame();', 'const Reply r = co_await client.post("a{", x);',
  'reply = co_await later;', 'else co_await f();', 'co_await std::move(task);', 'for (;;) { co_await f(); }', 'std::optional<Value> v = co_await f();', 'page.reply = co_await f();'];
const BAD = ['if (co_await f()) g();', 'g(co_await f());', 'x = a ? co_await f() : 0;', 'co_await f({1, 2});', 'co_await f([x] { return x; });', 'auto v = co_await f() + 1 ? 2 : 3;',
  'while (!co_await f()) {}', 'switch (co_await f()) {}', 'return g(1, co_await f());', 'co_await f([&](int n) { g(n); });', 'int n = 1 + co_await f();', 'int n = co_await f() + 1;', 'co_return co_await f();'];
for (const [list, expected] of [[GOOD, 0], [BAD, 1]]) {
  for (const line of list) if (breaches(`{ ${line} }`).length !== expected) { console.error(`This check takes for ${expected ? 'good' : 'bad'}: ${line}`); process.exit(1); }
}

let found = 0;
for (const file of [...sources('src'), ...sources('tests')]) {
  for (const line of breaches(fs.readFileSync(file, 'utf8'))) { console.error(`${file}:${line}: co_await stands alone: "auto v = co_await f(named);"`); found++; }
}
process.exit(found ? 1 : 0);
