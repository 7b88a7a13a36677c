/*
 * Sets up GoogleMock and the engine before any test runs.
 */
#include "engine/framework.h"

#include <gmock/gmock.h>

int main(int count, char** arguments)
{
    testing::InitGoogleMock(&count, arguments);
    engine::EnterFrameWork();
    return RUN_ALL_TESTS();
}
