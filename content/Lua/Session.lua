-- What the game server sends comes here, and what the game has to say goes out from here.

local OctetsStream = YELK.Common.OctetsStream

-- ProcessProtocol answers one of these.
local DONE, IGNORED, POSTPONED = 0, 1, 2

local Session = {
    -- By protocol type: handlers[7] = function(payload) ... end. Login.lua lists the types that may come.
    handlers = {},
    onEvent = nil, -- function(event), with one of YELK.GLinkClient.EVENT_...
}

-- A protocol with the fields that `write` puts into its payload.
function Session.Send(type, write)
    local payload = OctetsStream()
    write(payload)
    local frame = OctetsStream():compact_uint32(type):marshal(payload)
    return YELK.GLinkClient.GetInstance():SendProtocolData(frame)
end

-- Called by the client, in the order in which the protocols came.
function Session:ProcessProtocol(type, frame)
    local handler = self.handlers[type]
    if not handler then return IGNORED end
    frame:uncompact_uint32() -- the type once more
    handler(frame:unmarshal_OctetsStream())
    return DONE
end

function Session:OnNetworkEvent(event)
    if self.onEvent then self.onEvent(event) end
end

return Session
