#!/bin/sh
# Compiles for the web with clang itself, and through ccache. emcc calls it with the same words, but takes more than a
# second before it does, for each of 900 files. EMCC_FLAGS: what `emcc --cflags` answers.
here=${0%/*}
case $1 in *++) compiler=clang++ ;; *) compiler=clang ;; esac
shift
if command -v ccache >/dev/null; then
  exec "$here/../cached_compile.sh" "$compiler" $EMCC_FLAGS "$@"
fi
exec "$compiler" $EMCC_FLAGS "$@"
