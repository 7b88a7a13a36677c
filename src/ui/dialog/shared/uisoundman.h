#pragma once

#include <string>

class UISoundMan
{
public:
    /// By its asset path, or its name in the folder of the UI's sounds.
    void PlaySound(const std::string& soundPath);
};
