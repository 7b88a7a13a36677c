#pragma once

#include "engine/core/callback.h"

#include <string>

/// One web request and, once it has come, its answer.
class ZoHttpParam : public engine::Counted
{
public:
    using ResultCallback = engine::Callback<void(int code, const std::string& text)>;

    std::string URL;
    std::string URLParam; // the body of a POST
    ResultCallback ResultCallBack;
    bool IsGet = true;
    bool IsAsync = false;
    bool IsNeedCallBack = false; // an answer waits to be delivered
    std::string ResultStr;
    int ResultCode = -1; // the status of the answer
    int Timeout = 10;    // seconds

    void Reset();
    void Release();
    /// Calls ResultCallBack with the answer, once.
    void CallBack();
};
