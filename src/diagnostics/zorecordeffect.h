#pragma once

#include "engine/services/datetime.h"

#include <cstdint>
#include <string>
#include <unordered_map>
#include <vector>

/// Counts how often each effect is played while a recording runs, and reports it when the recording ends.
class ZoRecordEffect
{
public:
    static ZoRecordEffect* GetInstance();

    void RecordEffect(const std::string& effectPath);
    /// Starts or ends a recording. Later ones go on with the counts.
    bool ChangeRecordEffectState(bool isStart);
    void WriteEffectLog();
    std::string GetLogFileName() const;
    /// The length of all recordings, the running one included.
    double GetRecordTotalMinutes() const;

private:
    struct Plays
    {
        std::string path;
        std::int32_t count = 0;
    };

    bool m_StartRecord = false;
    engine::DateTime m_StartTime;
    double mEarlierMinutes = 0;
    std::vector<Plays> mPlays; // in the order of their first play
    std::unordered_map<std::string, std::size_t> mPlaceOf;
};
