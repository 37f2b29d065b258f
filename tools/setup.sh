# What ./play, ./test, ./server, ./bench and ./web have in common: install what is missing, then build. They source this
# file and stand in the project's folder. Everything that is done already is skipped, so a second call takes a moment.

LOG=build/setup.log
# Some users, such as those of CI, have no home to write to. Their caches and saves stay in this checkout.
[ -d "$HOME" ] && [ -w "$HOME" ] || { export HOME=$PWD/.cache/home; mkdir -p "$HOME"; }
# Pictures and sounds take minutes to bake; like ccache's files, they are kept for all checkouts of this user.
export TRELVO_BAKE_CACHE=${TRELVO_BAKE_CACHE:-${XDG_CACHE_HOME:-$HOME/.cache}/trelvo-bake}

say() { printf '%s\n' "$*"; }
stop() { printf '\n%s\n' "$*" >&2; exit 1; }

# Runs a command quietly. When it fails, the end of what it said is shown and the rest stays in the log.
quietly() {
  "$@" >>"$LOG" 2>&1 && return
  tail -n 15 "$LOG" >&2
  return 1
}

as_root() { if [ "$(id -u)" = 0 ]; then "$@"; else sudo "$@"; fi; }

apt_install() {
  as_root env DEBIAN_FRONTEND=noninteractive apt-get -o DPkg::Lock::Timeout=600 install -y --no-install-recommends "$@"
}

# Installs those of the named Debian packages that are not there yet, in one go.
need_packages() {
  command -v dpkg-query >/dev/null || return 0  # another system: the build names what it lacks
  local there missing
  there=$(dpkg-query -W -f='${db:Status-Status} ${Package}\n' "$@" 2>/dev/null | sed -n 's/^installed //p')
  missing=$(printf '%s\n' "$@" | grep -vxF -e "$there") || return 0
  say "Installing what the game needs, once:" $missing
  [ "$(id -u)" = 0 ] || command -v sudo >/dev/null || stop "That needs the rights of the administrator. Ask for: apt-get install" $missing
  apt_install $missing >>"$LOG" 2>&1 && return  # fails when the lists of packages are missing or old
  quietly as_root apt-get update
  quietly apt_install $missing ||
    stop "The packages could not be installed: is the network there, and may you install? $LOG has every word."
}

# Fonts and the sources of the pictures. A linked folder belongs to another checkout and is left as it is.
need_node_packages() {
  [ -L node_modules ] || cmp -s package-lock.json node_modules/.installed || {
    say "Fetching fonts and picture sources"
    command -v npm >/dev/null || stop "Node.js and its npm are missing: the pictures and sounds are baked with them."
    node -e 'process.exit(parseInt(process.versions.node) < 18 ? 1 : 0)' || stop "Node.js $(node --version) is too old to bake the pictures: 18 or newer is needed."
    quietly npm ci --no-audit --no-fund || stop "The npm packages could not be fetched: is the network there? $LOG has every word."
    cp package-lock.json node_modules/.installed
  }
}

# Two calls in one checkout would write the same files. The second waits here until the first has built and baked; the
# lock goes with the script, or when the game or the tests take its place.
take_turns() {
  command -v flock >/dev/null || return 0
  exec 9>build/lock
  flock -n 9 || { say "Something else is being built here. Waiting for it"; flock 9; }
}
# Starts what was built in place of this script.
start() { exec "$@" 9>&-; }

# build PRESET [TARGET]: everything, or one program of it, up to date, for one of the presets of CMakePresets.json
build() {
  local preset=$1 target=$2 runtime=
  mkdir -p build
  take_turns
  : >"$LOG"
  need_packages $(cat tools/packages.txt) $(command -v node >/dev/null || echo nodejs) $(command -v npm >/dev/null || echo npm)
  if [ "$preset" = sanitize ]; then  # the package has the compiler's version in its name
    runtime=libclang-rt-$(clang -dumpversion | cut -d. -f1)-dev
    [ -e "$(clang -print-file-name=libclang_rt.asan-"$(uname -m)".a)" ] || need_packages "$runtime"
  fi
  need_node_packages
  # A build names its sources by their whole path. In a folder that was moved or copied since, that is another one.
  local made_for
  made_for=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$preset/CMakeCache.txt" 2>/dev/null)
  [ "$made_for" -ef . ] || rm -rf "build/$preset"
  [ "build/$preset/build.ninja" -nt CMakePresets.json ] || {
    say "Preparing the build ($preset)"
    quietly cmake --preset "$preset" || stop "The build could not be prepared. $LOG has every word."
  }
  cmake --build "build/$preset" ${target:+--target "$target"} || stop "The game could not be built."
}

bake() { node tools/bake.js || stop "The pictures and sounds could not be baked."; }
# For work that makes do with older pictures.
bake_once() {
  [ -e build/baked.json ] || bake
  say "Pictures and sounds are those of the last ./play or full ./test."
}
