/*
 * Declares the receivers that are handed to the analytics package, each overriding just the events
 * its request can answer with: a failure message or a response that may be null, or, for logging
 * out, a bare completion.
 */
#pragma once

#include "engine/services/analytics.h"

// These write the answers of the analytics package to the engine's console.

class InitializeCallbackImpl : public engine::Analytics::Receiver
{
public:
    void onFailed(const std::string& message) override;
    void onSuccess(const engine::Analytics::Properties* response) override;
};

class GetOpenIdCallbackImpl : public engine::Analytics::Receiver
{
public:
    void onFailed(const std::string& message) override;
    void onSuccess(const engine::Analytics::Properties* response) override;
};

class ResetClientIdCallbackImpl : public engine::Analytics::Receiver
{
public:
    void onFailed(const std::string& message) override;
    void onSuccess(const engine::Analytics::Properties* response) override;
};

class LogoutCallbackImpl : public engine::Analytics::Receiver
{
public:
    void onCompleted() override;
};
