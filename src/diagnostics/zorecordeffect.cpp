/*
 * Counts effect plays between the start and the end of a recording and writes a table sorted by
 * count when it ends. RecordEffect fills mPlays through the index in mPlaceOf, and
 * ChangeRecordEffectState drives the clock and the report. Counts and minutes add up over later
 * recordings, so the averages cover them all.
 */
#include "diagnostics/zorecordeffect.h"

#include "diagnostics/zologman.h"
#include "engine/core/folders.h"
#include "engine/services/text.h"
#include "foundation/files/zotextfile.h"
#include "foundation/zoenginefileutil.h"
#include "script/hook.h"

#include <algorithm>

using engine::DateTime;
using engine::Text;

ZoRecordEffect* ZoRecordEffect::GetInstance()
{
    HOOK();
    static ZoRecordEffect instance;
    return &instance;
}

void ZoRecordEffect::RecordEffect(const std::string& effectPath)
{
    HOOK_VOID(this, effectPath);
    if (!m_StartRecord)
        return;
    // The index is taken before the push: with two paths known, a third gets 2, which is where
    // push_back then puts it. Entries of mPlays must therefore never be moved or removed alone.
    const auto [place, isNew] = mPlaceOf.try_emplace(effectPath, mPlays.size());
    if (isNew)
        mPlays.push_back({effectPath});
    ++mPlays[place->second].count;
}

bool ZoRecordEffect::ChangeRecordEffectState(bool isStart)
{
    HOOK(this, isStart);
    if (isStart == m_StartRecord)
        return isStart;
    if (isStart)
        m_StartTime = DateTime::Now();
    else
    {
        // The flag has to stay set until both calls are done, as the total includes the running
        // part only then: 10 earlier minutes and 5 running ones are stored as 15.
        WriteEffectLog();
        mEarlierMinutes = GetRecordTotalMinutes();
    }
    m_StartRecord = isStart;
    return isStart;
}

void ZoRecordEffect::WriteEffectLog()
try
{
    HOOK_VOID(this);
    if (mPlays.empty())
        return;
    const std::string folder = ZoEngineFileUtil::RECORD_EFFECT_DIRECTORY();
    engine::Folders::Create(folder);
    const auto file = engine::Make<ZoTextFile>();
    if (!file->Open(folder + GetLogFileName(), OPEN_MODE::OPEN_WRITE_CREATE))
        return;

    // Read once, so that every average is divided by the same length as the heading shows.
    const double minutes = GetRecordTotalMinutes();
    file->WriteLine("记录周期，共 " + Text(minutes) + " 分钟");
    file->WriteLine("特效路径\t出现次数\t平均每分钟释放次数");
    // Sorts a copy, because mPlaceOf points into mPlays by position. Equal counts keep the order
    // of their first play.
    std::vector<Plays> sorted = mPlays;
    std::stable_sort(sorted.begin(), sorted.end(), [](const Plays& a, const Plays& b) { return a.count > b.count; });
    for (const Plays& plays : sorted)
        file->WriteLine(plays.path + "\t" + Text(plays.count) + "\t" + Text(plays.count / minutes));
    file->Close();
}
catch (const std::exception& exception)
{
    // Caught here, so that ChangeRecordEffectState still ends the recording when the report fails.
    ZoLogMan::LogException(exception);
}

std::string ZoRecordEffect::GetLogFileName() const
{
    HOOK(this);
    const DateTime::Fields now = DateTime::Now().Parts();
    return engine::Format("RecordEffect-{0}-{1}-{2}-{3}-{4}-{5}.txt",
                          {now.year, now.month, now.day, now.hour, now.minute, now.second});
}

double ZoRecordEffect::GetRecordTotalMinutes() const
{
    HOOK(this);
    return mEarlierMinutes + (m_StartRecord ? DateTime::Now().SecondsSince(m_StartTime) / 60 : 0);
}
