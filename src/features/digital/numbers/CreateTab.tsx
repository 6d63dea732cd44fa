/*
 * Lays out a purchase from top to bottom and scrolls to the next step as choices are made. The
 * choices, searches and price live in the studio; this component keeps only the measured positions
 * of two sections. Layout events write those positions into refs, and delayed scrolls read them
 * later. The country section appears once a service is selected, and PriceCard decides for itself
 * whether it has something to show.
 */
import { useEffect, useRef } from "react";
import { ScrollView, View } from "react-native";
import { ServiceStudioHeader, ServiceStudioSearch } from "../ServiceStudio";
import { CountryGrid } from "./CountryGrid";
import { PriceCard } from "./PriceCard";
import { SectionHeader } from "./SectionHeader";
import { ServiceRail } from "./ServiceRail";
import type { VirtualNumberService } from "./services";
import type { VirtualNumberStudio } from "./studio/useVirtualNumberStudio";
import { PurchaseNotice, studioStyles } from "./studioParts";

/** The steps of a purchase: the service, the country and the price. */
export function CreateTab({ studio }: { studio: VirtualNumberStudio }) {
  const { selectedService, selectedCountry, quoting, quote } = studio;
  const scrollView = useRef<ScrollView>(null);
  // `layout.y` is measured from the parent, so the two measured views must stay direct children of
  // the scrolled content. Refs are enough, as a new position needs no render.
  const countryTop = useRef(0);
  const priceTop = useRef(0);

  // Waits for the layout.
  const scrollTo = (top: { current: number }) =>
    setTimeout(() => scrollView.current?.scrollTo({ y: Math.max(0, top.current - 12), animated: true }), 90);

  // Scrolls to the price card when it starts loading, and again when the price has arrived.
  const priceNews = quote ?? (quoting ? selectedCountry : null);
  // The value goes from null to the country and then to the quote, and each change runs this once.
  // Going back to null doesn't scroll. If the quote comes within 90 ms of the country, the cleanup
  // drops the first scroll and only the second one happens.
  useEffect(() => {
    if (!priceNews) return undefined;
    const timer = scrollTo(priceTop);
    return () => clearTimeout(timer);
  }, [priceNews]);

  // The first choice also makes the country section appear, so `countryTop` may still be 0 here.
  // The scroll reads the ref when its timer fires, by which time the layout can have filled it in.
  // A position of 400 scrolls to 388, and one below 12 scrolls to 0.
  function chooseService(service: VirtualNumberService): void {
    studio.chooseService(service);
    scrollTo(countryTop);
  }

  return (
    <ScrollView
      ref={scrollView}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={studioStyles.content}
    >
      <PurchaseNotice text={studio.notice} />
      <ServiceStudioHeader
        title="اختر خدمة الرقم"
        icon="phone-portrait-outline"
        count={studio.services.length}
        label="خدمة"
      />
      <SectionHeader icon="apps-outline" title="الخدمة" />
      <ServiceStudioSearch
        value={studio.serviceSearch}
        onChangeText={studio.setServiceSearch}
        placeholder="ابحث عن خدمة"
      />
      <ServiceRail
        services={studio.filteredServices}
        selectedId={selectedService?.id}
        onChoose={chooseService}
      />
      {selectedService ? (
        <View
          onLayout={({ nativeEvent }) => (countryTop.current = nativeEvent.layout.y)}
          style={studioStyles.block}
        >
          <SectionHeader icon="flag-outline" title="الدولة" />
          <ServiceStudioSearch
            value={studio.countrySearch}
            onChangeText={studio.setCountrySearch}
            placeholder="ابحث عن دولة"
          />
          <CountryGrid
            groups={studio.countryGroups}
            selectedId={selectedCountry?.id}
            mustHaveSeen={quote?.quoteToken}
            quoting={quoting}
            onChoose={studio.chooseCountry}
          />
        </View>
      ) : null}
      <View onLayout={({ nativeEvent }) => (priceTop.current = nativeEvent.layout.y)}>
        <PriceCard studio={studio} />
      </View>
    </ScrollView>
  );
}
