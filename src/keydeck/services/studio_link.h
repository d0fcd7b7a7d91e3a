#pragma once

#include <QJsonObject>
#include <QTimer>
#include <QtWebSockets/QWebSocket>

// The studio's remote control: JSON frames {op, d} on a websocket. The studio says hello, perhaps with a
// challenge; the link identifies itself, and from then on sends requests and hears events.
class QtObsWebsocket final : public QObject
{
    Q_OBJECT
public:
    QtObsWebsocket();
    ~QtObsWebsocket() override { disconnectObs(); }

    // Ends in the signal connected or disconnected.
    void connectObs(const QString &address, quint16 port, const QString &password);
    void disconnectObs(); // without a signal
    bool isIdle() const { return !m_is_open; }
    bool hasAnswered() const { return m_has_answered; } // a studio was there, though it may have refused

    void startStream() { sendRequest("StartStream"); }
    void stopStream() { sendRequest("StopStream"); }
    void getStreamStatus() { sendRequest("GetStreamStatus"); }
    void sendRequest(const QString &type); // one without arguments

signals:
    void onObsConnected();
    void onObsDisconnected();
    void onObsMsgReceived(const QString &text); // that is no frame of the protocol
    void onStreamingStatusChanged(bool is_active);
    void onRecordStatusChanged(bool is_active);

private:
    void onTextMessageReceived(const QString &text);
    void identify(const QJsonValue &challenge);
    void onDisconnected();
    void sendMessage(int op, const QJsonObject &data);

    QWebSocket m_webSocket;
    QString m_password;
    QTimer m_limit; // until the studio has accepted the link
    bool m_is_open = false;
    bool m_has_answered = false;
    bool m_authenticated = false;
    bool m_streaming = false;
    bool m_recording = false;
};
