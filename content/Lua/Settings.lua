-- The local game server (tools/gameserver.py) and who plays on it.
return {
    host = "127.0.0.1",
    port = 29000,
    account = "player1",
    password = "secret",
}
