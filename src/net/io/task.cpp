/*
 * Carries a received frame through the thread pool's queue to its manager. Dispatch fills a task
 * and queues it, and a worker later calls run.
 */
#include "net/io/task.h"

#include "diagnostics/zologman.h"

namespace YELK::IO
{

void Task::Dispatch(GManager& manager, Session& session, std::uint32_t type,
                    const engine::Ref<Common::OctetsStream>& frame)
{
    const engine::Ref<Task> task = Common::ThreadPool::GetRunnable();
    task->SetManager(&manager, &session, type, frame);
    Common::ThreadPool::AddTask(task);
}

void Task::SetManager(GManager* manager, Session* session, std::uint32_t type,
                      const engine::Ref<Common::OctetsStream>& frame)
{
    // The manager is a plain pointer and must outlive the task; counted references keep the
    // session and the frame alive.
    mManager = manager;
    mSession = session;
    mType = type;
    mFrame = frame;
}

void Task::run()
try
{
    if (mManager)
        mManager->OnRecvProtocol(*mSession, mType, mFrame);
}
catch (const ProtocolException& exception)
{
    // Only protocol errors close the session. Other standard exceptions reach the pool, which just
    // logs them.
    ZoLogMan::LogError("TaskRun Exception!", true);
    ZoLogMan::LogError(ZoLogMan::GetStackTrace(), true);
    ZoLogMan::LogError(exception.what(), true);
    mManager->CloseSession(mSession);
}

} // namespace YELK::IO
