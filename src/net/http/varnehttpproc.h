#pragma once

#include "engine/core/component.h"
#include "engine/web/webrequest.h"
#include "net/http/zohttpparam.h"

/// JSON requests that don't block the main thread. The answer goes into the request's record, whose owner delivers it.
class VarneHttpProc : public engine::Component
{
public:
    /// Made on first use, on a node of its own that outlives scenes.
    static VarneHttpProc* GetInstance();
    static void DestoryInstance();

    void OpenReadWithVarneHttpGet(const engine::Ref<ZoHttpParam>& param);
    void OpenReadWithVarneHttpPost(const engine::Ref<ZoHttpParam>& param);

private:
    static engine::Steps Run(engine::Ref<engine::WebRequest> request, engine::Ref<ZoHttpParam> param);

    static engine::Ref<VarneHttpProc> mInstance;
};
