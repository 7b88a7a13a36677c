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

/// The log on the device's own screen: keeps the newest lines while its dialog is open. Any thread may add or read
/// lines; the rest belongs to the main thread.
class ZoRuntimeConsole : public engine::Counted
{
public:
    struct LogData
    {
        std::string Data; // as it stands in the log file
        LoggerType LogType;
    };
    using Line = std::shared_ptr<const LogData>;
    using LogRefreshCallback = engine::Callback<void(bool isException)>;

    static constexpr char DlgRuntimeConsolePath[] = "Assets/Resources/RuntimeConsole/DlgRuntimeConsole";

    /// Whether an exception expands the minimised dialog.
    bool CanPopupException = false;

    ZoRuntimeConsole();
    ~ZoRuntimeConsole() override;

    static engine::Ref<ZoRuntimeConsole> GetInstance();
    static void ReleaseInstance();
    void Release();

    void OpenRuntimeConsole(bool isOpen);
    bool AlreadyShowDebugConsole() const;

    /// What the log calls.
    static void AddLogIntoDataLst(const std::string& msg, LoggerType type, bool threadcall);
    /// Any line that holds "exception:" is filed as an exception.
    void AddSingleLogData(const std::string& msg, LoggerType type, bool threadcall);
    /// Oldest first.
    std::vector<Line> GetLogDataLst() const;
    void CleanLogDataLst();
    void CopyExceptionToClipBoard() const;

    void AddLogRefreshCallback(const LogRefreshCallback& callback);
    void RemoveLogRefreshCallback(const LogRefreshCallback& callback);
    /// Nothing for a worker's line. Of lines that the callbacks log themselves they hear in the next frame.
    void NotifyLogChange(bool isException, bool threadcall);

private:
    static constexpr std::size_t m_LogMaxCount = 500, MAX_EXCEPTIONS = 500;

    engine::Ref<DlgRuntimeConsole> Dialog() const;
    void Dialog(engine::Ref<DlgRuntimeConsole> dialog);
    /// The instance, while its dialog is open.
    static engine::Ref<ZoRuntimeConsole> Collecting();
    /// False once it is released.
    bool Store(const std::string& msg, LoggerType type, bool isException);
    void MakeRoom(bool isException);
    void NotifyInNextFrame(bool isException);
    bool IsMainThread() const { return std::this_thread::get_id() == mMainThread; }

    /// Guards the instance, the dialog and the lines. No script runs and nothing is logged under it.
    static inline std::mutex msLock;
    static inline engine::Ref<ZoRuntimeConsole> m_Instance;

    std::vector<LogRefreshCallback> m_LogRefreshCallbacks;
    std::vector<Line> m_LogDataLst;
    engine::Ref<DlgRuntimeConsole> m_DlgRuntimeConsole;
    bool mIsReleased = false;

    const std::thread::id mMainThread = std::this_thread::get_id();
    bool mIsNotifying = false;
    std::optional<bool> mOwedNotice; // whether it is of an exception
};
