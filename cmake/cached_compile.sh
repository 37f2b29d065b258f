#!/bin/sh
# Compiles through ccache. Several checkouts, and the checks of a change, share what was compiled once: paths within
# the build folder are made relative, and a precompiled header counts by what it was made from (the .sum file beside
# it). The precompiled header itself remembers where it was made, so each folder makes its own.
case "$*" in *-emit-pch*) export CCACHE_NAMESPACE="$PWD" ;; esac
for word; do
  shift
  set -- "$@" "${word#"$PWD"/}"
done
exec ccache "$@"
