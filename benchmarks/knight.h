#pragma once

class ZoActorEntityPool;

constexpr char KNIGHT[] = "Assets&Resources&Knight.mod.bytes";

/// The actor pool of a game that has the knight, a model of sixty bones.
ZoActorEntityPool& PoolWithKnight();
