#pragma once

/// The root of the user interface. Its two loops step the whole toolkit, class by class, in one known order.
class DlgRoot
{
public:
    static void UpdateDlgRoot();
    static void LateUpdateDlgRoot();
};
