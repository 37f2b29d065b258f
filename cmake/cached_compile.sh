#!/bin/sh
# Compiles through ccache. Several checkouts, and the checks of a change, share what was compiled once: paths within
# the build folder are made relative, and a precompiled header counts by what it was made from (the .sum file beside
# it). The precompiled header itself remembers where it was made, so each checkout makes its own: its paths stay whole.
case "$*" in *-emit-pch*) CCACHE_BASEDIR= exec ccache "$@" ;; esac
for word; do
  shift
  set -- "$@" "${word#"$PWD"/}"
done
exec ccache "$@"
