#pragma once

#include "net/session.h"

namespace YELK::IO
{

class ActiveIO
{
public:
    /// Connects to the first address of the manager's host that answers, and gives the worker the new session. Blocks;
    /// the last address's error reaches the caller. None when the host has no address.
    static engine::Ref<Session> Open(GManager& manager);
};

} // namespace YELK::IO
