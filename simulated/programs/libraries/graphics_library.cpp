// Stands in for a graphics vendor's library. Of its three cards the last cannot be reached; the others work
// at 30 and 81 per cent and are 50 and 75 degrees warm.

namespace
{
enum result { done, not_started, no_card };

struct card {
    unsigned load;
    unsigned temperature;
} cards[] = {{30, 50}, {81, 75}};

int users = 0;
} // namespace

#pragma GCC visibility push(default)
extern "C" {
int nvmlInit_v2()
{
    ++users;
    return done;
}

int nvmlShutdown()
{
    --users;
    return done;
}

int nvmlDeviceGetCount_v2(unsigned *count)
{
    *count = 3;
    return users ? done : not_started;
}

int nvmlDeviceGetHandleByIndex_v2(unsigned index, void **handle)
{
    if (index > 1)
        return no_card;
    *handle = &cards[index];
    return done;
}

int nvmlDeviceGetUtilizationRates(void *handle, unsigned *processor_and_memory)
{
    processor_and_memory[0] = static_cast<card *>(handle)->load;
    processor_and_memory[1] = 5;
    return done;
}

int nvmlDeviceGetTemperature(void *handle, int, unsigned *degrees)
{
    *degrees = static_cast<card *>(handle)->temperature;
    return done;
}
}
