// Unpacks pictures beside the game. It is the game's own program once more, of which only one function runs.
'use strict';
let ready;

function begin(program) {
  return new Promise((done, fail) => {
    self.Module = {
      noInitialRun: true,
      onRuntimeInitialized: done,
      instantiateWasm(imports, receive) {
        WebAssembly.instantiate(program, imports).then(receive, fail);
        return {};
      },
    };
    importScripts('trelvo.js');
  });
}

function unpack(bytes, most) {
  const from = _malloc(bytes.length), size = _malloc(8);
  HEAPU8.set(bytes, from);
  const pixels = _unpack_picture(from, bytes.length, most, size);
  const width = HEAP32[size >> 2], height = HEAP32[(size >> 2) + 1];
  _free(from);
  _free(size);
  return { width, height, pixels: pixels ? HEAPU8.slice(pixels, pixels + width * height * 4) : new Uint8Array() };
}

onmessage = async ({ data: { program, path, bytes, most } }) => {
  let unpacking = false;
  try {
    if (program) ready = begin(program);
    await ready;
    if (program) return;
    unpacking = true;
    const picture = unpack(bytes, most);
    postMessage({ path, ...picture }, [picture.pixels.buffer]);
  } catch (problem) {
    postMessage({ problem: String(problem), unpacking });  // this one is of no more use
  }
};
