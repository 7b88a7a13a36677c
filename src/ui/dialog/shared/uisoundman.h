#pragma once

#include <string>

class UISoundMan
{
public:
    /// Plays a sound, given by its asset path or by its name in the folder of the UI's sounds.
    void PlaySound(const std::string& soundPath);
};
