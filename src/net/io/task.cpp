#include "net/io/task.h"

#include "diagnostics/zologman.h"

namespace YELK::IO
{

void Task::Dispatch(GManager& manager, Session& session, std::uint32_t type,
                    const engine::Ref<Common::OctetsStream>& frame)
{
    Common::ThreadPool::AddTask(engine::Make<Task>(manager, session, type, frame));
}

void Task::run()
try
{
    mManager.OnRecvProtocol(*mSession, mType, mFrame);
}
catch (const ProtocolException& exception)
{
    ZoLogMan::LogError("TaskRun Exception!", true);
    ZoLogMan::LogError(exception.what(), true);
    mManager.CloseSession(mSession);
}

} // namespace YELK::IO
