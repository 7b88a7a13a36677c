/*
 * Keeps a manager alive in an empty posted task while a script runs.
 */
#include "frame/retire.h"

#include "engine/services/posttomain.h"
#include "script/machine.h"

void Retire(std::shared_ptr<void> manager)
{
    if (script::Machine::depth > 0)
        engine::PostToMain([kept = std::move(manager)] {});
}
