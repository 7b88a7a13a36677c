#pragma once

#include "engine/core/component.h"

struct ArtDataInfo
{
    struct DataContent
    {
        engine::Ref<engine::Object> uIEffectNode;
        int tweenID = 0;

        void Describe(engine::Fields& f);
    };

    engine::Ref<engine::Object> artPanelRoot;
    int contentLength = 0;
    std::vector<DataContent> content;

    void Describe(engine::Fields& f);
};

/// What artists note on a panel for its script; the client reads none of it.
class DlgArtData : public engine::Component
{
public:
    ArtDataInfo ArtData;
    float tweenSpeed = 1;

    void Describe(engine::Fields& f) override;
};
