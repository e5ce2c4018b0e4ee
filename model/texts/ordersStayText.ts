/** Goes with every promise that Paper sends nothing. */
export const ordersStayText = "Orders placed by hand that rest on the book can still fill.";
