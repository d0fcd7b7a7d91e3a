#pragma once

#include <QPointer>

#include <functional>

// One value that a control keeps. The product page sets it, and the panel shows it; the user edits it on
// the panel, and the listeners hear of it once. An edit that changes nothing goes no further, unless the
// setting repeats itself.
template <class Value> class setting
{
public:
    using receiver = std::function<void(const Value &)>;

    setting(const Value &value, receiver report, bool repeats = false)
        : m_value(value)
        , m_report(std::move(report))
        , m_repeats(repeats)
    {
    }

    operator const Value &() const { return m_value; }
    const Value &value() const { return m_value; }

    void set(const Value &value)
    {
        m_value = value;
        if (m_widget)
            m_show(m_value);
    }

    void edit(const Value &value)
    {
        if (value == m_value && !m_repeats)
            return;
        set(value);
        m_report(m_value);
    }

    void show_on(QObject *widget, receiver show)
    {
        m_widget = widget;
        m_show = std::move(show);
        m_show(m_value);
    }

private:
    Value m_value;
    receiver m_report;
    bool m_repeats;
    QPointer<QObject> m_widget;
    receiver m_show;
};
