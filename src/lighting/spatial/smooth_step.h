#pragma once

// How much of its way something has made after a share of its time, when it starts and arrives gently.
inline double smooth_step(double time)
{
    return time > 1 ? 1 : time * time * (3 - 2 * time);
}
