# What ./play, ./test, ./server, ./bench and ./web have in common: install what is missing, then build. They source this
# file and stand in the project's folder. Everything that is done already is skipped, so a second call takes a moment.

LOG=build/setup.log
# Some users, such as those of CI, have no home to write to. Their caches and saves stay in this checkout.
[ -d "$HOME" ] && [ -w "$HOME" ] || { export HOME=$PWD/.cache/home; mkdir -p "$HOME"; }

trap 'exit 130' INT  # Ctrl+C means all of it, not only the step that runs

say() { printf '%s\n' "$*"; }
stop() { printf '\n%s\n' "$*" >&2; exit 1; }

# Two calls in one checkout would write the same files. The second waits here until the first has built and baked; the
# lock goes with the script, or when the game or the tests take its place. Then the log begins anew.
begun=
begin() {
  [ -z "$begun" ] || return 0
  begun=yes
  mkdir -p build
  if command -v flock >/dev/null; then
    exec 9>build/lock
    flock -n 9 || say "Something else is being built here. Waiting for it"
    until flock -w 1 9; do [ ! -t 1 ] || printf '  %d s\r' $SECONDS; done
  fi
  : >"$LOG"
}
# Starts what was built in place of this script.
start() { exec "$@" 9>&-; }

disk_full() {
  local room
  room=$(df --output=avail . "$HOME" /usr /var 2>/dev/null | sed 1d | sort -n | head -n 1)  # of the fullest, in KB
  [ "${room:-100000}" -lt 20000 ]
}

# Ends after a step that failed, with the cause as far as its words and the disk tell it, otherwise with its last words.
fail() {
  local words why=
  words=$(tail -n 80 "$LOG")
  if disk_full || grep -qiE 'no space left|enough free space|disk quota' <<<"$words"; then why=" The disk is full."
  elif grep -qiE 'resolving|not resolve|unable to connect|unreachable|timed ?out|network timeout|ENOTFOUND|EAI_AGAIN|ECONNREFUSED' <<<"$words"; then why=" The network does not answer."
  elif grep -q 'Could not get lock' <<<"$words"; then why=" Another program is still installing."
  else tail -n 15 "$LOG" >&2
  fi
  stop "$1$why $LOG has every word."
}

# Shows on one line since when a step runs, and its last words. For whom it waits stays to be read. The first line only says
# that it begins: who is asked for a password takes their time. What is silent from then on waits for the network.
# Ctrl+C ends most steps at once, but apt finishes what it has begun to install.
follow() {
  local words shown waits began silent stopped
  trap 'stopped=$SECONDS' INT
  read -r words
  began=$SECONDS silent=$SECONDS
  while read -r -t 1 words || [ $? -gt 128 ]; do
    if [[ $words = "Waiting for"* ]]; then
      [ "$words" = "$waits" ] || say "$words"
      waits=$words silent=$SECONDS
    elif [ -n "$words" ]; then
      shown=${words##*://} silent=
    elif [ -n "$silent" ] && [ $((SECONDS - silent)) -ge 8 ]; then
      say "The network does not answer yet"
      silent=
    fi
    if [ -n "$stopped" ] && [ $((SECONDS - stopped)) -ge 2 ]; then
      say "Stopping as soon as nothing is half installed"
      stopped=
    fi
    [ ! -t 1 ] || printf '  %d s  %.68s\033[K\r' $((SECONDS - began)) "$shown"
  done
  [ ! -t 1 ] || printf '\033[K'
}

# Runs a command quietly: what it says is in the log.
quietly() {
  { say "$*"; "$@"; } 2>&1 | tee -a "$LOG" | follow
  return "${PIPESTATUS[0]}"
}

# What the administrator does, in one go, so that nobody is asked for the password again: LOG packages…
# It fails when an installation was broken off, or the lists of packages are missing or old: both are mended then. Another
# program that installs is waited for, ten minutes at most. Where there is no network that ends soon.
INSTALL='
  log=$1
  shift
  exec 3>&1 >>"$log" 2>&1
  export DEBIAN_FRONTEND=noninteractive RES_OPTIONS=attempts:1
  echo begins >&3
  apt() {
    for _ in $(seq 300); do
      errors=$(apt-get -o Acquire::Retries=0 -o APT::Status-Fd=3 "$@" 2>&1 >>"$log")
      result=$?
      echo "$errors"
      [ $result != 0 ] && locked=$(echo "$errors" | grep "Could not get lock") || return $result
      echo "Waiting for another program that installs: process${locked##*by process}" >&3
      sleep 2
    done
    exit 100
  }
  install() { apt install -y --no-install-recommends "$@"; }
  install "$@" || { dpkg --configure -a; apt update; install "$@"; } || exit 100'
# How far apt is, from what it tells about itself: "pmstatus:clang:41.66:Unpacking clang". Nothing fetched is no word yet.
APT_WORDS='s/^dlstatus:[^:]*:0\.0000:.*//; s/^dlstatus:[^:]*:\([0-9]*\).*/\1 % fetched/; s/^pmstatus:[^:]*:\([0-9]*\).*/\1 % installed/'

# In English, which fail() understands.
as_root() { if [ "$(id -u)" = 0 ]; then LC_ALL=C "$@"; else LC_ALL=C sudo "$@"; fi; }

# Installs those of the named Debian packages that are not there yet, in one go.
need_packages() {
  command -v dpkg-query >/dev/null || return 0  # another system: the build names what it lacks
  begin
  local there missing
  there=$(dpkg-query -W -f='${db:Status-Status} ${Package}\n' "$@" 2>/dev/null | sed -n 's/^installed //p')
  missing=$(printf '%s\n' "$@" | grep -vxF -e "$there") || return 0
  say "Installing what the game needs, once. It takes some minutes"
  local refused="That needs the rights of the administrator. Ask for: apt-get install "${missing//$'\n'/ }
  [ "$(id -u)" = 0 ] || command -v sudo >/dev/null || stop "$refused"
  as_root sh -c "$INSTALL" install "$LOG" $missing 2>>"$LOG" | (trap '' INT; sed -u "$APT_WORDS") | follow
  case ${PIPESTATUS[0]} in
    0) return ;;
    1)  # by sudo, which has said why
      tail -n 1 "$LOG" >&2
      tail -n 1 "$LOG" | grep -q 'incorrect .*attempt' && stop "The password was wrong, so nothing was installed."
      stop "$refused" ;;
  esac
  fail "The packages could not be installed."
}

# npm only warns of a file that it could not write. Here that is a failure.
npm_whole() (
  set -o pipefail
  npm "$@" 2>&1 | sed -u '/TAR_ENTRY_ERROR/q1'
)
# Fetches what a package-lock.json names. A missing network shows within seconds; a slow one has a minute for each answer.
npm_ci() {
  RES_OPTIONS=attempts:1 UV_THREADPOOL_SIZE=32 quietly npm_whole "$@" ci --no-audit --no-fund --loglevel=http \
    --fetch-timeout=60000 --fetch-retries=2 --fetch-retry-mintimeout=1000 --fetch-retry-factor=2
}

# Fonts and the sources of the pictures. A linked folder belongs to another checkout and is left as it is.
need_node_packages() {
  [ -L node_modules ] || cmp -s package-lock.json node_modules/.installed || {
    say "Fetching fonts and picture sources (55 MB)"
    command -v npm >/dev/null || stop "Node.js and its npm are missing: the pictures and sounds are baked with them."
    node -e 'process.exit(parseInt(process.versions.node) < 18 ? 1 : 0)' || stop "Node.js $(node --version) is too old to bake the pictures: 18 or newer is needed."
    npm_ci || fail "The npm packages could not be fetched."
    cp package-lock.json node_modules/.installed || fail "The npm packages could not be kept."
  }
}

# build PRESET [TARGET]: everything, or one program of it, up to date, for one of the presets of CMakePresets.json
# TRELVO_DEVELOPER=ON or OFF: with the developer's switches or without; else as it is
build() {
  local preset=$1 target=$2 runtime=
  begin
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
  [ "build/$preset/build.ninja" -nt CMakePresets.json ] && grep -q "^${TRELVO_DEVELOPER:+TRELVO_DEVELOPER:BOOL=$TRELVO_DEVELOPER}" "build/$preset/CMakeCache.txt" || {
    say "Preparing the build ($preset)"
    quietly cmake --preset "$preset" ${TRELVO_DEVELOPER:+"-DTRELVO_DEVELOPER=$TRELVO_DEVELOPER"} || fail "The build could not be prepared."
  }
  cmake --build "build/$preset" ${target:+--target "$target"} || stop "The game could not be built.$(disk_full && say " The disk is full.")"
}

bake() { node tools/bake.js || stop "The pictures and sounds could not be baked.$(disk_full && say " The disk is full.")"; }
# For work that makes do with older pictures.
bake_once() {
  [ -e build/baked.json ] || bake
  say "Pictures and sounds are those of the last ./play or full ./test."
}
