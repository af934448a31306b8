#pragma once

#include <QSize>
#include <list>

#include "demo/request.h"

struct DemoCustomer;

// What a post and a reply have in common.
struct DemoMessage {
    // By that customer, now.
    static DemoMessage of(const DemoCustomer& customer, const QString& text);

    QString customerId;
    QString nickname;
    // Empty: one is drawn from the nickname.
    QString avatar;
    // HTML.
    QString text;
    qint64 time = 0;
    // An address, or a path for pictureAddress().
    QString picture;
    QSize pictureSize;
    QString videoCode;
};

struct DemoPost {
    // A text topic may have a picture or a film in its message too.
    enum class Kind { Text, Image, Video };

    Kind kind = Kind::Text;
    QString title;
    DemoMessage message;
    // Either or both may be empty.
    QString forumId;
    QString productId;

    // Given by DemoForum::add(). Only pictures and films have the second.
    int topicId = 0;
    int mediaId = 0;
    int views = 0;
    int likes = 0;
    QList<DemoMessage> replies;
};

// The posts of all customers, as `request.state<DemoForum>()`; it starts with those of data/forum.json.
//
//     request.state<DemoForum>().add({.title = title, .message = DemoMessage::of(*customer, text), .forumId = "40"});
class DemoForum {
public:
    DemoForum();

    DemoPost& add(DemoPost post);
    // Adds that many copies of the pictures and films, and as many of the text topics.
    void multiply(int count);

    // The newest first.
    const std::list<DemoPost>& posts() const { return posts_; }
    // Every post has a topic id, so Kind::Text finds all kinds.
    DemoPost* find(DemoPost::Kind kind, int id);

private:
    std::list<DemoPost> posts_;
};

// A post as lists and topic pages read it; one of its replies.
Json postRecord(const DemoCall& request, const DemoPost& post);
Json replyRecord(const DemoCall& request, const DemoMessage& reply);
