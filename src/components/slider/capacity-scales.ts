/** Capacities in kW that a range of plants can be bounded by; the last one is no bound. */
export const capacityScales = ['0', '5', '10', '30', '50', '100', '200', '500', '1000', '5000', '∞']
