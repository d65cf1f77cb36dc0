# What ./run and the installed nimbrel-play share.

fail() {
    echo "nimbrel: $*" >&2
    exit 1
}

# serve BIN DATA [OPTION...]: starts the game server in BIN with its save in DATA, and waits until it
# listens. It ends with the script, however that ends.
serve() {
    local bin=$1 data=$2
    server_list=$data/scon.lua # written last, when the server listens
    rm -f "$server_list"
    setpriv --pdeathsig TERM "$bin/nimbrel-server" --data "$data" "${@:3}" &
    server=$!
    trap 'kill $server 2>/dev/null && wait $server; rm -f "$server_list"' EXIT
    until [ -f "$server_list" ]; do
        kill -0 $server 2>/dev/null || fail "the game server did not start"
        sleep 0.02
    done
}
