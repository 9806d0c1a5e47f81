#!/usr/bin/env bash
# A start makes a sample database where there is none, and loses none that people have worked with.
#
#     kept_databases.sh CHECKOUT SAMPLE_DATABASE
set -euo pipefail

folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
cd "$folder"
mkdir -p scripts sampledata build/release/{sampledata,src}
cp "$1/scripts/run" scripts
tee scripts/{install-packages,build} build/release/src/quorindale >/dev/null <<<'#!/bin/sh'
cat >build/release/sampledata/make_sample_database <<'END'
#!/usr/bin/env bash
echo "Indravanta Electricals, new" >"${!#}/QJDATANEW.gdb"
END
chmod +x scripts/* build/release/*/*
export QUORINDALE_SETTINGS=$folder/settings XDG_DATA_HOME=$folder
data=$folder/quorindale
mkdir "$data"

scripts/run
grep -q new "$data/QJDATANEW.gdb"

# Of a Firebird that nobody has.
cp "$2" "$data/QJDATANEW.gdb"
printf '\x63' | dd of="$data/QJDATANEW.gdb" bs=1 seek=18 conv=notrunc status=none
cp "$data/QJDATANEW.gdb" other
scripts/run
grep -q new "$data/QJDATANEW.gdb"
cmp other "$data"/QJDATANEW-*.gdb

# A database of the user's own, when the program brings another sample.
echo "own" >"$data/QJDATANEW.gdb"
echo "changed" >sampledata/rows
scripts/run
grep -q own "$data/QJDATANEW.gdb"
