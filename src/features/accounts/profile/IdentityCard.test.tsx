/*
 * Checks that a business_name of 777, a number despite its declared type, is rendered as the text
 * "777".
 */
import { render, screen } from "@testing-library/react";
import type { UserInfo } from "../../../services/account/userInfo";
import { IdentityCard } from "./IdentityCard";

test("a shop's name that the server sends as a number is shown", () => {
  const user = { unique_id: "u1", business_name: 777 } as unknown as UserInfo;
  render(<IdentityCard user={user} setUserInfo={() => undefined} />);
  expect(screen.getByText("777")).toBeTruthy();
});
