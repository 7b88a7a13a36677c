#include "engine/core/frame.h"

int main()
{
    engine::Frame::Loop(1);
}
