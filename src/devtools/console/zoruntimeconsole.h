#pragma once

#include "diagnostics/zolog.h"
#include "engine/core/callback.h"

#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

class DlgRuntimeConsole;

/// Shows the log on the screen of the device. While its dialog is open, it keeps the newest lines. Any thread may add
/// or read lines; all other calls belong to the main thread.
class ZoRuntimeConsole : public engine::Counted
{
public:
    struct LogData
    {
        std::string Data; // the line as it stands in the log file
        LoggerType LogType;
    };
    using Line = std::shared_ptr<const LogData>;
    using LogRefreshCallback = engine::Callback<void(bool isException)>;

    static constexpr char DlgRuntimeConsolePath[] = "Assets/Resources/RuntimeConsole/DlgRuntimeConsole";

    /// Whether an exception expands the dialog when that is small.
    bool CanPopupException = false;

    ZoRuntimeConsole();
    ~ZoRuntimeConsole() override;

    static engine::Ref<ZoRuntimeConsole> GetInstance();
    static void ReleaseInstance();
    void Release();

    void OpenRuntimeConsole(bool isOpen);
    bool AlreadyShowDebugConsole() const;
    /// Makes the dialog small or, when it is that already, closes the debug dialog. False when neither was open.
    bool GoBack();

    /// The log calls this for each line.
    static void AddLogIntoDataLst(const std::string& msg, LoggerType type, bool threadcall);
    /// Adds a line. If it contains "exception:", it counts as an exception.
    void AddSingleLogData(const std::string& msg, LoggerType type, bool threadcall);
    /// The lines, the oldest first.
    std::vector<Line> GetLogDataLst() const;
    void CleanLogDataLst();
    void CopyExceptionToClipBoard() const;

    void AddLogRefreshCallback(const LogRefreshCallback& callback);
    void RemoveLogRefreshCallback(const LogRefreshCallback& callback);
    /// Calls the refresh callbacks, at most once a frame. A line of another thread is not reported. What else is logged
    /// in the frame is reported in the next one: the callbacks show it, and an error in that would lead to itself.
    void NotifyLogChange(bool isException, bool threadcall);

private:
    static constexpr std::size_t m_LogMaxCount = 500, MAX_EXCEPTIONS = 500;

    engine::Ref<DlgRuntimeConsole> Dialog() const;
    void Dialog(engine::Ref<DlgRuntimeConsole> dialog);
    /// The instance while its dialog is open, otherwise null.
    static engine::Ref<ZoRuntimeConsole> Collecting();
    /// Keeps a line. False once the console has been released.
    bool Store(const std::string& msg, LoggerType type, bool isException);
    void MakeRoom(bool isException);
    void NotifyInNextFrame(bool isException);
    bool IsMainThread() const { return std::this_thread::get_id() == mMainThread; }

    /// Guards the instance, the dialog and the lines. While it is locked, no script may run and nothing may be logged.
    static inline std::mutex msLock;
    static inline engine::Ref<ZoRuntimeConsole> m_Instance;

    std::vector<LogRefreshCallback> m_LogRefreshCallbacks;
    std::vector<Line> m_LogDataLst;
    engine::Ref<DlgRuntimeConsole> m_DlgRuntimeConsole;
    bool mIsReleased = false;

    const std::thread::id mMainThread = std::this_thread::get_id();
    int mNotifiedFrame = -1;
    std::optional<bool> mOwedNotice; // a call of the callbacks is due; the value tells whether it is for an exception
};
