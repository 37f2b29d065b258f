// Who made what the game builds on, with the licences that ask to travel along: packaged as credits.txt.
'use strict';
const fs = require('fs');
const path = require('path');

// The copyright notices that belong to it stand in credits.md.
const MIT = `MIT License

Permission is hereby granted, free of charge, to any person obtaining a copy of this software and associated documentation files (the "Software"), to deal in the Software without restriction, including without limitation the rights to use, copy, modify, merge, publish, distribute, sublicense, and/or sell copies of the Software, and to permit persons to whom the Software is furnished to do so, subject to the following conditions:

The above copyright notice and this permission notice shall be included in all copies or substantial portions of the Software.

THE SOFTWARE IS PROVIDED "AS IS", WITHOUT WARRANTY OF ANY KIND, EXPRESS OR IMPLIED, INCLUDING BUT NOT LIMITED TO THE WARRANTIES OF MERCHANTABILITY, FITNESS FOR A PARTICULAR PURPOSE AND NONINFRINGEMENT. IN NO EVENT SHALL THE AUTHORS OR COPYRIGHT HOLDERS BE LIABLE FOR ANY CLAIM, DAMAGES OR OTHER LIABILITY, WHETHER IN AN ACTION OF CONTRACT, TORT OR OTHERWISE, ARISING FROM, OUT OF OR IN CONNECTION WITH THE SOFTWARE OR THE USE OR OTHER DEALINGS IN THE SOFTWARE.
`;

function credits() {
  const thanks = fs.readFileSync(path.join(__dirname, '../credits.md'), 'utf8');
  const mitr = fs.readFileSync(path.join(__dirname, '../../node_modules/@expo-google-fonts/mitr/LICENSE_FONT'), 'utf8');
  return [thanks, MIT, mitr.slice(mitr.indexOf('SIL OPEN FONT LICENSE'))].join('\n-----\n\n');
}

exports.pictures = [{ file: 'credits.txt', draw: credits }];
