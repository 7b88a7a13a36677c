#pragma once

#include "action/elements/zoactionbase.h"

class ZoActionPostProcessColorGradingData;

/// Tints the whole picture. The camera has one grading for all: the last element to start sets it and ends it.
class ZoPostProcessColorGradingAction : public ZoActionBase
{
public:
    bool BeginAction() override;
    void OnStop() override;
    bool LoopBeginAction() override;

    void StartPostProcessColorGrading(const ZoActionPostProcessColorGradingData& data);

private:
    bool Begin();

    static inline const ZoPostProcessColorGradingAction* sTinting = nullptr;
};
