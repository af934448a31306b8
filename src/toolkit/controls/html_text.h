#pragma once

#include "toolkit/text/rich_text.h"

// Reads the simple HTML that HtmlLabel shows. Links get their target as written and no look of their own.
RichText richTextFromHtml(const QString& html);
