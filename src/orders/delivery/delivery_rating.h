#pragma once

// What the stars for a delivery do beside being sent: they change the customer's value score, and five of them lead,
// once a day, to the invitation to rate the app.
void noteDeliveryRating(int stars);
