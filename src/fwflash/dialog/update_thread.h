#pragma once

#include <QObject>
#include <QThreadPool>

// The thread on which the module talks to devices, one job after the other. Its end waits for the job that
// runs: an update is never cut short.
class CUpdateThread : public QObject
{
public:
    CUpdateThread() { m_thread.setMaxThreadCount(1); }
    ~CUpdateThread() override
    {
        m_thread.clear();
        m_thread.waitForDone();
    }

    // `then` gets the result on the window's thread, unless the object is gone by then.
    template <class Work, class Then> void run(Work work, Then then)
    {
        m_thread.start([=, this] { tell([then, result = work()] { then(result); }); });
    }

    void tell(const std::function<void()> &news)
    {
        QMetaObject::invokeMethod(this, news, Qt::QueuedConnection);
    }

private:
    QThreadPool m_thread;
};
