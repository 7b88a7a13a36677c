#pragma once

#include "script/table.h"

#include <optional>
#include <string>

/// The script of `--script`. It runs as a routine once the game has started its own scripts, and gets the table `Tour`,
/// with which it plays the game as a player would. Positions are pixels of the screen, from its bottom left.
///
///     Tour.FingerDown(finger, position)   Tour.FingerMove(finger, position)   Tour.FingerUp(finger)
///     Tour.KeyDown(key)   Tour.KeyUp(key)   Tour.Type(text)   -- all seen in the next frame
///     Tour.SetFrameTime(seconds)      -- from now on the clocks move by this much a frame, however long it takes
///     Tour.PassTime(seconds)          -- the clocks jump
///     Tour.SetUtcSeconds(seconds)
///     Tour.Resize(width, height, notch) -- another device, from the next frame on
///     Tour.Picture(name)              -- the last frame, as Tour/NAME.png in the data folder
///     Tour.End(code)                  -- without it the game goes on
///
/// No script runs during the update, so its picture, Tour/update.png, is taken here while a patch comes.
///
/// An error in the script, or in a routine that it starts, ends the run with 1. After any other exception the program
/// ends with 1 in place of 0.
class Tour
{
public:
    explicit Tour(std::string file);
    Tour(const Tour&) = delete;
    Tour& operator=(const Tour&) = delete;

    /// The number that the script gave to `End`, or 0 when it has run to its end.
    int ExitCode() const;

private:
    void WatchUpdate();
    void StartWhenReady();
    void MoveClocks() const;
    void TakeClocks();
    script::Table Operations();
    void End(int code);

    std::string mFile;
    bool mHasStarted = false, mHasRunToItsEnd = false;
    std::int64_t mDownloaded = 0; // bytes, at the update's last picture
    std::optional<int> mCode;
    std::optional<double> mFrameTime; // none while the clocks run by themselves
};
