#!/bin/sh
# Compiles through ccache. Several checkouts, and the checks of a change, share what was compiled once: paths within
# the build folder are made relative, and a precompiled header counts by what it was made from (the .sum file beside
# it). The precompiled header itself remembers where it was made, so each folder makes its own.
case "$*" in *-emit-pch*) export CCACHE_NAMESPACE="$PWD" ;; esac
for word; do
  shift
  [ "$before" = -MF ] && included=$word
  before=$word
  set -- "$@" "${word#"$PWD"/}"
done
case $PWD in *' '*) ;; *) exec ccache "$@" ;; esac

# Debian 12's ccache leaves a folder with a space in its name in the list of what was included. With an & beside the space
# Ninja can't read it, and would compile the file at each start.
ccache "$@" || exit
[ ! -f "$included" ] || {
  here=$(printf %s "$PWD" | sed 's/[][\.*^$|]/\\&/g; s/ /\\\\ /g')
  sed -i "s|$here/||g; s|${here%/*/*}/|../../|g" "$included"
}
