#pragma once

#include "script/table.h"

#include <cstdint>
#include <memory>

/// The login, which is a script table that "GetLogin" of the main table gives.
class ZoLogin : public engine::Watched
{
public:
    static ZoLogin* CreateInstance();
    static ZoLogin* Get();
    static void ReleaseInstance();

    // Each calls the login table's function of that name, if there is one; an error of the script is thrown.
    void InitLogin();
    void OnEndLoginState();
    void StartLoginState();
    void Tick(std::uint32_t deltime);

    void Release();

private:
    ZoLogin();

    static inline std::unique_ptr<ZoLogin> mInstance;

    script::Table mTableLogin;
    script::Function mTickFunction;
};
