#pragma once

#include "engine/core/component.h"
#include "engine/web/webrequest.h"
#include "net/http/zohttpparam.h"

/// Makes JSON requests without blocking the main thread. The answer is put into the request's record, and the record's
/// owner delivers it.
class VarneHttpProc : public engine::Component
{
public:
    /// The instance, which is made when first needed, on a node that outlives scene changes.
    static VarneHttpProc* GetInstance();
    static void DestoryInstance();

    void OpenReadWithVarneHttpGet(const engine::Ref<ZoHttpParam>& param);
    void OpenReadWithVarneHttpPost(const engine::Ref<ZoHttpParam>& param);

private:
    static engine::Steps Run(engine::Ref<engine::WebRequest> request, engine::Ref<ZoHttpParam> param);

    static engine::Ref<VarneHttpProc> mInstance;
};
