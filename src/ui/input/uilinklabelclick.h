#pragma once

#include "engine/core/node.h"
#include "engine/widgets/events/touchhandler.h"

#include <optional>

/// Tells which link a click on its node has hit.
class UILinkLabelClick : public engine::Component, public engine::TouchHandler
{
public:
    /// Gets the address of the link, or nothing for a click beside all links.
    using LinkLabelClickDelegate = engine::Callback<void(const std::optional<std::string>& url)>;

    engine::Ref<engine::Node> Target; // the labels stand on it and below it

    /// The callback gets the address of the link, or null for a click beside all links.
    void SetOnClickCallback(LinkLabelClickDelegate callback);
    void ReleaseCallback();

    void OnClick() override;
    void Describe(engine::Fields& f) override;

protected:
    void Dead() override;

private:
    std::optional<std::string> LinkAt(const engine::vec3& worldPoint) const;

    LinkLabelClickDelegate mCallback;
};
