#pragma once

#include "foundation/config/stringsmap.h"

/// The fixed texts of all layouts, in the language that was current at Init. A missing key gives the empty text.
class DlgLocalizeMan : public engine::Counted
{
public:
    bool Init();
    std::string GetString(const std::string& key);
    /// The text for a mesh text; these have a table of their own.
    std::string GetLMRString(const std::string& key);

private:
    StringsMap mStaticLableMap, mStaticLMRLableMap;
};
