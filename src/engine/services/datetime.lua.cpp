#include "engine/services/datetime.h"
#include "script/class.h"

using engine::DateTime;

namespace
{

void Describe(script::Members<DateTime>& c)
{
    c.Maker(
        [](int year, int month, int day, int hour, int minute, int second) {
            return DateTime({year, month, day, hour, minute, second});
        },
        script::Default(0, 0, 0));
    c.Operation("UtcNow", &DateTime::UtcNow);
    c.Operation("Now", &DateTime::Now);
    c.Operation("SecondsSince", &DateTime::SecondsSince);
    c.Operation("Text", &DateTime::Text);
}
const script::Class<DateTime> offeredDateTime("DateTime", Describe);

} // namespace
