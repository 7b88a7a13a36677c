#pragma once

#include "engine/core/component.h"
#include "engine/widgets/events/touchhandler.h"

/// Opens the web link that was clicked in its node's label.
class UIOpenUrlOnClick : public engine::Component, public engine::TouchHandler
{
public:
    void OnClick() override;
};
