// The art kit: everything that recipes draw with. `const kit = require('../kit')` and see the modules for the words.
'use strict';
module.exports = {
  ...require('./entry'),
  ...require('./colour'),
  ...require('./draw'),
  ...require('./clay'),
  ...require('./fluent'),
  ...require('./face'),
  ...require('./limbs'),
  ...require('./piece'),
  ...require('./layer'),
  ...require('./icon'),
  ...require('./shapes'),
};
