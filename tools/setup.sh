# What ./play, ./test, ./server, ./bench and ./web have in common: install what is missing, then build. They source this
# file and stand in the project's folder. Everything that is done already is skipped, so a second call takes a moment.

LOG=build/setup.log
# Some users, such as those of CI, have no home to write to. Their caches and saves stay in this checkout.
[ -d "$HOME" ] && [ -w "$HOME" ] || { export HOME=$PWD/.cache/home; mkdir -p "$HOME"; }

trap 'exit 130' INT  # Ctrl+C means all of it, not only the step that runs

say() { printf '%s\n' "$*"; }
stop() { printf '\n%s\n' "$*" >&2; exit 1; }

# Why the last step failed, as far as its words and the disk tell.
cause() {
  local room
  room=$(df --output=avail . "$HOME" /usr /var 2>/dev/null | sed 1d | sort -n | head -n 1)  # of the fullest, in KB
  if [ "${room:-100000}" -lt 20000 ] || grep -qiE 'no space left|enough free space|disk quota' "$LOG"; then say "The disk is full."
  elif grep -qiE 'resolv|unable to connect|unreachable|timed out|ENOTFOUND|EAI_AGAIN|ECONNREFUSED' "$LOG"; then say "The network does not answer."
  fi
  say "$LOG has every word."
}

# Runs a command quietly. When it fails, the end of what it said is shown and the rest stays in the log.
quietly() {
  "$@" >>"$LOG" 2>&1 && return
  tail -n 15 "$LOG" >&2
  return 1
}

as_root() { if [ "$(id -u)" = 0 ]; then "$@"; else sudo "$@"; fi; }

# What the administrator does, in one go, so that nobody is asked for the password again: LOG packages…
# It fails when the lists of packages are missing or old; then they are fetched. Where there is no network that ends soon.
INSTALL='
  exec 3>&1 >>"$1" 2>&1
  shift
  apt() { DEBIAN_FRONTEND=noninteractive apt-get -o Acquire::Retries=0 -o DPkg::Lock::Timeout=600 "$@"; }
  install() { apt -o APT::Status-Fd=3 install -y --no-install-recommends "$@"; }
  install "$@" || { apt update; install "$@"; } || exit 100'

# Keeps a line with how far apt is, from what it tells about itself: "pmstatus:clang:41.66:Unpacking clang".
show_progress() {
  local kind percent shown
  while IFS=: read -r kind _ percent _; do
    case $kind in dlstatus) kind=fetched ;; pmstatus) kind=installed ;; *) continue ;; esac
    [ ! -t 1 ] || [ "$shown" = "$kind ${percent%.*}" ] || printf '  %s %% %s  \r' "${percent%.*}" "$kind"
    shown="$kind ${percent%.*}"
  done
  [ ! -t 1 ] || printf '\033[K'
}

# Installs those of the named Debian packages that are not there yet, in one go.
need_packages() {
  command -v dpkg-query >/dev/null || return 0  # another system: the build names what it lacks
  local there missing
  there=$(dpkg-query -W -f='${db:Status-Status} ${Package}\n' "$@" 2>/dev/null | sed -n 's/^installed //p')
  missing=$(printf '%s\n' "$@" | grep -vxF -e "$there") || return 0
  say "Installing what the game needs, once. It takes some minutes"
  local refused="That needs the rights of the administrator. Ask for: apt-get install "${missing//$'\n'/ }
  [ "$(id -u)" = 0 ] || command -v sudo >/dev/null || stop "$refused"
  as_root sh -c "$INSTALL" install "$LOG" $missing | show_progress
  case ${PIPESTATUS[0]} in
    0) return ;;
    1) stop "$refused" ;;  # by sudo, which has said why
  esac
  tail -n 15 "$LOG" >&2
  stop "The packages could not be installed. $(cause)"
}

# Fonts and the sources of the pictures. A linked folder belongs to another checkout and is left as it is.
need_node_packages() {
  [ -L node_modules ] || cmp -s package-lock.json node_modules/.installed || {
    say "Fetching fonts and picture sources"
    command -v npm >/dev/null || stop "Node.js and its npm are missing: the pictures and sounds are baked with them."
    node -e 'process.exit(parseInt(process.versions.node) < 18 ? 1 : 0)' || stop "Node.js $(node --version) is too old to bake the pictures: 18 or newer is needed."
    quietly npm ci --no-audit --no-fund || stop "The npm packages could not be fetched. $(cause)"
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
    quietly cmake --preset "$preset" || stop "The build could not be prepared. $(cause)"
  }
  cmake --build "build/$preset" ${target:+--target "$target"} || stop "The game could not be built."
}

bake() { node tools/bake.js || stop "The pictures and sounds could not be baked."; }
# For work that makes do with older pictures.
bake_once() {
  [ -e build/baked.json ] || bake
  say "Pictures and sounds are those of the last ./play or full ./test."
}
