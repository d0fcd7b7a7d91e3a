#pragma once

#include "foundation/interface.h"

#include <QString>

// What stands beside the kernel in the monitor. A service is made in monitor/services.cpp; the kernel asks
// all of them for these faces and those of monitor_kernel.h and volume.h, and does without what is not there.

// Looks for newer versions of the suite and fetches them.
class update_searcher_i : public interface_i
{
public:
    static constexpr guid iid{"{3C8E1F57-64B0-4D2A-8F19-5A7D0C2E9B64}"};

    virtual void start_auto_search(bool may_notify) = 0;
    virtual void schedule_search() = 0; // if the user wants automatic searches
    virtual void start_download() = 0;
    virtual void cancel_download() = 0;
    virtual void reload_settings() = 0;
};

class faq_searcher_i : public interface_i
{
public:
    static constexpr guid iid{"{9A4B7D20-1E63-4C8F-B5D7-2F60A8E3C914}"};

    virtual void start_delay_search() = 0;
};

// The pop-up that says that something newer is there.
class update_notice_i : public interface_i
{
public:
    static constexpr guid iid{"{D16F3A8C-92E5-47B1-A04C-7B8E5D2F6013}"};

    virtual void show() = 0;
    virtual void retranslate() = 0;
};

// Shows a value on the screen for a moment.
class value_indicator_i : public interface_i
{
public:
    static constexpr guid iid{"{58E2C6B9-0D7A-4F31-9C84-E1A3B5F70D26}"};

    virtual void show(double value, double maximum, double minimum, const QString &text) = 0;
};
