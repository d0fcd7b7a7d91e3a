#include "updates/update_failure.h"

#include <cerrno>

update_failure failure_of_writing()
{
    return errno == ENOSPC || errno == EDQUOT || errno == EFBIG ? update_failure::disk_full
                                                                : update_failure::not_writable;
}

int get_failure_text(update_failure failure)
{
    switch (failure) {
    case update_failure::damaged:
        return 3620;
    case update_failure::forged:
        return 3621;
    case update_failure::no_key:
        return 3622;
    case update_failure::outdated:
        return 3623;
    case update_failure::disk_full:
        return 879;
    case update_failure::not_writable:
        return 3624;
    case update_failure::missing:
        return 3625;
    case update_failure::not_started:
        return 3626;
    default:
        return 442;
    }
}
