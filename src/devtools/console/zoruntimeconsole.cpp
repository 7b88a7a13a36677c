/*
 * Collects log lines while the console dialog is open and tells listeners about them. Setting the
 * dialog also sets the callback in ZoLogMan, so a line travels from there through
 * AddLogIntoDataLst to Store, which keeps it under msLock, and then to NotifyLogChange, which
 * calls the listeners on the main thread. Lines that arrive too soon after a notice, or while
 * another is being added, are gathered into one notice for the next frame. Release empties the
 * lists, refuses later lines and closes the dialog.
 */
#include "devtools/console/zoruntimeconsole.h"

#include "devtools/console/dlgdebug.h"
#include "devtools/console/dlgruntimeconsole.h"
#include "diagnostics/zologman.h"
#include "engine/core/application.h"
#include "engine/core/time.h"
#include "engine/services/posttomain.h"
#include "engine/services/text.h"
#include "foundation/scopedcount.h"
#include "platform/zoplatformutil.h"
#include "ui/dialog/object/zodlgstellet.h"

using engine::Ref;

namespace
{

// The search ignores case, so "IOException: disk full" counts even when it was logged as a
// warning.
bool IsException(const std::string& text, LoggerType type)
{
    return type == LoggerType::LT_EXCEPTION || engine::ToLower(text).find("exception:") != text.npos;
}

bool IsExceptionLine(const ZoRuntimeConsole::Line& line)
{
    return line->LogType == LoggerType::LT_EXCEPTION;
}

} // namespace

ZoRuntimeConsole::ZoRuntimeConsole() = default;
ZoRuntimeConsole::~ZoRuntimeConsole() = default;

Ref<ZoRuntimeConsole> ZoRuntimeConsole::GetInstance()
{
    HOOK();
    const std::lock_guard guard(msLock);
    if (!m_Instance)
        m_Instance = engine::Make<ZoRuntimeConsole>();
    return m_Instance;
}

void ZoRuntimeConsole::ReleaseInstance()
{
    HOOK_VOID();
    // Release takes msLock itself, and a std::mutex must not be locked twice by one thread, so
    // this runs before the guard below.
    if (const Ref<ZoRuntimeConsole> console = m_Instance)
        console->Release();
    const std::lock_guard guard(msLock);
    m_Instance = nullptr;
}

void ZoRuntimeConsole::Release()
{
    HOOK_VOID(this);
    m_LogRefreshCallbacks.clear();
    {
        const std::lock_guard guard(msLock);
        m_LogDataLst = {};
        // This is set under the lock that Store holds when it reads the flag, so no line can slip
        // in after the list was emptied.
        mIsReleased = true;
    }
    OpenRuntimeConsole(false);
}

// The dialog

void ZoRuntimeConsole::OpenRuntimeConsole(bool isOpen)
{
    HOOK_VOID(this, isOpen);
    const Ref<DlgRuntimeConsole> dialog = Dialog();
    if (!engine::Application::isPlaying || isOpen == static_cast<bool>(dialog))
        return;
    if (isOpen)
    {
        const auto made = ZoDlgPanel::CreateFromResource<DlgRuntimeConsole>(DlgRuntimeConsolePath);
        // If the dialog could not be made, null is stored and collecting stays off, so a later
        // call can try again.
        return Dialog(made && !made->IsGone() ? made : nullptr);
    }
    // The field is emptied before the dialog is hidden and closed, so lines logged during the
    // closing are not collected. The local reference keeps the dialog alive until the end.
    Dialog(nullptr);
    if (dialog->IsGone())
        return;
    dialog->Hide();
    dialog->Close();
}

bool ZoRuntimeConsole::AlreadyShowDebugConsole() const
{
    HOOK(this);
    return static_cast<bool>(Dialog());
}

bool ZoRuntimeConsole::GoBack()
{
    HOOK(this);
    if (const Ref<DlgRuntimeConsole> dialog = Dialog(); dialog && dialog->NodeAll->IsShow())
    {
        dialog->ShowAllMsg(false, false);
        return true;
    }
    if (!DlgDebug::msDlgDebug)
        return false;
    DlgDebug::OpenDlgDebug(false);
    return true;
}

Ref<DlgRuntimeConsole> ZoRuntimeConsole::Dialog() const
{
    const std::lock_guard guard(msLock);
    return m_DlgRuntimeConsole;
}

void ZoRuntimeConsole::Dialog(Ref<DlgRuntimeConsole> dialog)
{
    ZoLogMan::runtimeConsole = dialog ? &AddLogIntoDataLst : nullptr;
    const std::lock_guard guard(msLock);
    // After the swap the parameter holds the old dialog. Parameters outlive the guard, so if this
    // was the last reference, the dialog is destroyed after msLock is free again.
    std::swap(m_DlgRuntimeConsole, dialog);
}

// The lines

Ref<ZoRuntimeConsole> ZoRuntimeConsole::Collecting()
{
    const std::lock_guard guard(msLock);
    return m_Instance && m_Instance->m_DlgRuntimeConsole ? m_Instance : nullptr;
}

void ZoRuntimeConsole::AddLogIntoDataLst(const std::string& msg, LoggerType type, bool threadcall)
{
    // The count is kept per thread. Otherwise a line that another thread adds at the same moment
    // would pass for a nested one.
    static thread_local int depth = 0;
    const ScopedCount adding(depth);
    if (depth > 1) // a line that another has caused passes no hook, which could log or fail again without end
    {
        // A nested line is stored like others, but its notice waits for the next frame, since the
        // callbacks may be what logged it. On a worker thread it is stored without a notice.
        if (const Ref<ZoRuntimeConsole> console = Collecting())
            if (const bool isException = IsException(msg, type);
                console->Store(msg, type, isException) && console->IsMainThread())
                console->NotifyInNextFrame(isException);
        return;
    }
    HOOK_VOID(msg, type, threadcall);
    if (const Ref<ZoRuntimeConsole> console = Collecting())
        console->AddSingleLogData(msg, type, threadcall);
}

void ZoRuntimeConsole::AddSingleLogData(const std::string& msg, LoggerType type, bool threadcall)
{
    HOOK_VOID(this, msg, type, threadcall);
    if (const bool isException = IsException(msg, type); Store(msg, type, isException))
        NotifyLogChange(isException, threadcall);
}

bool ZoRuntimeConsole::Store(const std::string& msg, LoggerType type, bool isException)
{
    // The line is built before the lock is taken, which keeps the copying of the text out of the
    // locked part.
    Line line = std::make_shared<const LogData>(LogData{msg, isException ? LoggerType::LT_EXCEPTION : type});
    const std::lock_guard guard(msLock);
    if (mIsReleased)
        return false;
    MakeRoom(isException);
    m_LogDataLst.push_back(std::move(line));
    return true;
}

/// Drops old lines. An exception is only dropped for another exception; of the other lines the older half goes at once.
void ZoRuntimeConsole::MakeRoom(bool isException)
{
    std::vector<Line>& lines = m_LogDataLst;
    if (isException && static_cast<std::size_t>(std::ranges::count_if(lines, IsExceptionLine)) >= MAX_EXCEPTIONS)
        lines.erase(std::ranges::find_if(lines, IsExceptionLine));
    if (isException || lines.size() <= m_LogMaxCount)
        return;
    // With 501 lines and 10 exceptions among the first 250, the other 240 of these go and 261
    // lines remain. The exceptions that stay keep their order.
    const auto middle = lines.begin() + std::ssize(lines) / 2;
    lines.erase(std::remove_if(lines.begin(), middle, std::not_fn(IsExceptionLine)), middle);
}

std::vector<ZoRuntimeConsole::Line> ZoRuntimeConsole::GetLogDataLst() const
{
    HOOK(this);
    // The copy is made under the lock, so callers can walk through it while other threads add
    // lines. It copies pointers to constant data, not the texts.
    const std::lock_guard guard(msLock);
    return m_LogDataLst;
}

void ZoRuntimeConsole::CleanLogDataLst()
{
    HOOK_VOID(this);
    const std::lock_guard guard(msLock);
    m_LogDataLst.clear();
}

void ZoRuntimeConsole::CopyExceptionToClipBoard() const
{
    HOOK_VOID(this);
    std::string text;
    for (const Line& line : GetLogDataLst())
        if (IsExceptionLine(line))
            text += line->Data + "\n";
    ZoPlatformUtil::Get()->CopyTextToSystemClipboard(text);
}

// Those who listen

void ZoRuntimeConsole::AddLogRefreshCallback(const LogRefreshCallback& callback)
{
    HOOK_VOID(this, callback);
    // A callback that is added twice is still called once per notice, and a single removal is
    // enough.
    if (!mIsReleased && std::ranges::count(m_LogRefreshCallbacks, callback) == 0)
        m_LogRefreshCallbacks.push_back(callback);
}

void ZoRuntimeConsole::RemoveLogRefreshCallback(const LogRefreshCallback& callback)
{
    HOOK_VOID(this, callback);
    std::erase(m_LogRefreshCallbacks, callback);
}

void ZoRuntimeConsole::NotifyLogChange(bool isException, bool threadcall)
{
    HOOK_VOID(this, isException, threadcall);
    if (threadcall || !IsMainThread()) // a worker may have forgotten to say so
        return;
    const int frame = engine::Time::FrameNumber();
    // The exchange notes the current frame and yields the one noted before. If two lines come in
    // frame 120, the first calls the callbacks now and the second is put off.
    if (std::exchange(mNotifiedFrame, frame) == frame)
        return NotifyInNextFrame(isException);
    // A callback may release the console, so this reference keeps it alive until the loop has
    // ended.
    const Ref<ZoRuntimeConsole> keep = this;
    // The loop runs over a copy, as a callback may add or remove others. The count below passes
    // over those removed since the copy was made.
    for (const LogRefreshCallback& callback : std::vector(m_LogRefreshCallbacks))
        try
        {
            if (std::ranges::count(m_LogRefreshCallbacks, callback) > 0)
                callback(isException);
        }
        catch (...)
        {
            engine::ReportException(); // the line has yet to reach the log file
        }
}

void ZoRuntimeConsole::NotifyInNextFrame(bool isException)
{
    // One posted call serves the lines that come before it runs. It empties mOwedNotice first, so
    // that lines logged by the callbacks can post the next call. PostToMain must not run the
    // function at once, because the value is set only after it.
    if (!mOwedNotice)
        engine::PostToMain([self = Ref(this)] { self->NotifyLogChange(*std::exchange(self->mOwedNotice, {}), false); });
    // One exception among the waiting lines is enough: true followed by false stays true.
    mOwedNotice = isException || mOwedNotice.value_or(false);
}
